// Every test begins with services of its own and the same random draws.
#pragma once

#include "core/random.h"
#include "core/services.h"

#include <doctest/doctest.h>
#include <memory>

struct FreshServices : doctest::IReporter {
    explicit FreshServices(const doctest::ContextOptions&) {}

    void test_case_start(const doctest::TestCaseData&) override { begin(); }
    void test_case_reenter(const doctest::TestCaseData&) override { begin(); }
    void test_case_end(const doctest::CurrentTestCaseStats&) override { services.reset(); }

    void report_query(const doctest::QueryData&) override {}
    void test_run_start() override {}
    void test_run_end(const doctest::TestRunStats&) override {}
    void test_case_exception(const doctest::TestCaseException&) override {}
    void subcase_start(const doctest::SubcaseSignature&) override {}
    void subcase_end() override {}
    void log_assert(const doctest::AssertData&) override {}
    void log_message(const doctest::MessageData&) override {}
    void test_case_skipped(const doctest::TestCaseData&) override {}

  private:
    void begin() {
        services.reset();
        services = std::make_unique<Services>();
        global_rng().set_seed(1);
    }
    std::unique_ptr<Services> services;
};

REGISTER_LISTENER("fresh_services", 1, FreshServices);

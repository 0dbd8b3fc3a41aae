// What a store's buy tab shows: its offers, supplies and repairs, each as it stands with the player.
//
//     goods.draw(canvas, *run, hovered_code);
//
// What the player cannot pay has a red price.
#pragma once

#include "battle/crew_portrait.h"
#include "run/goods/run_store.h"
#include "run_screens/store/store_layout.h"

#include <map>
#include <string>
#include <string_view>

class RunState;

class StoreGoods {
  public:
    /// `hovered`: the code under a mouse.
    void draw(Canvas& canvas, const RunState& run, int hovered);

    // What offers are called.
    /// As it fits into a box: of crew their own name.
    static std::string short_name(const StoreOffer& offer);
    static std::string title(const StoreOffer& offer);
    static std::string race_title(std::string_view race);

    /// One that is still there.
    static bool is_on_sale(const StoreOffer& offer) { return offer.count > 0 && !offer.name.empty(); }

  private:
    /// How a box is painted.
    struct Look {
        bool active = false; // the player can have it
        bool hot = false;    // below the pointer, or selected
        Color text() const;
    };
    Look look_of(int code, bool active) const;

    void draw_titles(Canvas& canvas) const;
    void draw_pages(Canvas& canvas) const;
    void draw_price(Canvas& canvas, int price, Vec2 at, const Color& color) const;
    void draw_supply(Canvas& canvas, const StoreLayout::Spot& spot) const;
    void draw_repair(Canvas& canvas, const StoreLayout::Spot& spot) const;
    void draw_offer(Canvas& canvas, const StoreLayout::Spot& spot);
    void draw_card(Canvas& canvas, const StoreOffer& offer, const Rect& box, const Color& text);
    void draw_portrait(Canvas& canvas, const StoreOffer& offer, Vec2 center);

    // While it draws.
    const RunState* run_ = nullptr;
    const RunStore* store_ = nullptr;
    int hovered_ = -1;

    std::map<std::string, CrewLook> looks_; // of crew on sale: searched for once
};

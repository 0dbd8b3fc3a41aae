#include "engine/al_source.h"

#include <AL/alext.h>

AlSource::AlSource() { take(); }

void AlSource::take() {
    let_go();
    alGenSources(1, &id_);
    // As recorded: neither louder nor placed in a room when the player wears headphones.
    alSourcei(id_, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
}

AlSource::~AlSource() { let_go(); }

void AlSource::let_go() {
    if (id_) alDeleteSources(1, &id_);
    id_ = 0;
}

int AlSource::get(ALenum what) const {
    ALint value = 0;
    alGetSourcei(id_, what, &value);
    return value;
}

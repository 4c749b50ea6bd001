// Screens that are still being written, so that the rest can be played meanwhile. The real ones win over
// these; this file goes when the last of them has come.
#include "ui/AlchemyStation.h"
#include "ui/MenuSettings.h"
#include "ui/PauseScreen.h"
#include "ui/TradePopup.h"

#define NOT_YET __attribute__((weak))

NOT_YET void AlchemyStation::Draw(SpriteBatch&) {}
NOT_YET void AlchemyStation::OpenMe(MenuStates) {}
NOT_YET void AlchemyStation::Update(GameTime) {}
NOT_YET Point PauseScreen::BallonPosition(int) const { return {}; }
NOT_YET void PauseScreen::Draw(SpriteBatch&) {}
NOT_YET PauseScreen::PauseScreen() {}
NOT_YET void PauseScreen::PressedPause(bool) {}
NOT_YET void PauseScreen::Update(GameTime) {}
NOT_YET PauseScreen::~PauseScreen() {}
NOT_YET void TradePopup::Draw(SpriteBatch&) {}
NOT_YET void TradePopup::Update(GameTime) {}

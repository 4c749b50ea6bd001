#pragma once

// The post that Raze carries through the land, one letter or parcel after the other.
namespace post {

// Globaler::Postal_DeliveryStatus
enum Status { Waits = 1, Express = 2, CameTooLate = 3, Delivered = 5 };

// As what she has just been given (Player::giveNewItemDescription): the postmaster goes on talking.
constexpr int ReturnedParcel = 100;

// So high over whoever awaits a letter floats its picture, clear of every hat. There she gives it, too.
constexpr float Overhead = 116;

// She gives what is awaited in this level to whoever awaits it. False if nothing is, or its time is up.
bool deliver();
bool comesTooLate();  // what is awaited here
bool hasClock();      // an express parcel is on its way, or was until a moment ago

// The deliveries by their number, which is Globaler::Postal_State.
void handOut(int number);  // with the words that go with it
void remind();             // of the one that is under way

}  // namespace post

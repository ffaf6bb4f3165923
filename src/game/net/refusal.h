#pragma once

// Says that the server has refused what the player pressed, for screens that know nothing better to say:
//
//     HttpCommandExecuter::ExcuteCmd(take, {this, &X::Receive}, tellRefusal);
//
// A code of 0 has been told already.
void tellRefusal(int code);

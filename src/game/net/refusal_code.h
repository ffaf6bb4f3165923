#pragma once

// The error codes of refused commands, as the server uses them, too. Most screens only say that something did not work
// (Sending::refused); some tell the codes apart.
struct RefusalCode {
    enum Code {
        SIGNED_OUT = 212, // or signed in elsewhere
        NOT_KEPT = 220,   // on disk: the game asks again
        RULES = 500,      // from here on: refused by a rule of the game

        NOT_ENOUGH = 501, // of what it costs
        TAKEN = 502,      // it is given once
        NOT_THERE = 503,  // no such thing, or not now
        WRONG_CREDENTIAL = 504,
        NO_PLAYER = 505, // on this server
        NO_SUCH_CODE = 508,
        CODE_USED = 509,
        CODE_EXPIRED = 510,
        CODE_OF_A_KIND = 512, // of which one was used
        NAME_TAKEN = 518,
        NAME_REFUSED = 519,
        NAME_LENGTH = 520,
        NO_BATTLE = 520, // in progress
        MAINTENANCE = 525,
        FRIENDS_FULL = 533,
        FRIENDS_ALREADY = 534,
        NO_SUCH_PLAYER = 535,
        ASKED_ALREADY = 536,
        ASKED_NOW = 537,
        NIGHT_SPENT = 544, // the stage was fought as often as a day allows
        NO_SWEEP = 545,
        NO_GUILD = 560,
        HAS_GUILD = 570, // or the name is taken
        GUILD_FULL = 571,
        LEVEL_TOO_LOW = 574,
        GUILD_EVENT_OVER = 578,
        FRONT_BOSS_DOWN = 581,
        SERVER_FULL = 590,
        BOSS_AWAY = 610,
        NOT_OUT_YET = 611, // a boss, or a war
        ROUND_OVER = 612,
        BOSS_DOWN = 613,
        NO_SCORE = 614,
        GUILD_TOO_POOR = 617,
        NOT_A_WORD = 618, // the player is told nothing
        PACKET_LEVEL = 626,
        PACKET_TAKEN = 629,
        PACKETS_SPENT = 630, // enough for today
        PACKET_EMPTY = 631,
        PACKETS_CLOSED = 635,
        PACKETS_NOT_YET = 636,
        PACKETS_OVER = 637,
    };
};

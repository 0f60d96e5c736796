/*
 * Builds the elder, who gives out the main quest and tells the player what to do next. Both of her
 * pages offer the same two answers: signing up, which begins the quest and adds two hints, or
 * declining, which leads to advice about supplies and training. The hints are branches on story
 * switches, tested when the commands run, so one fixed list of commands fits the player's progress
 * at any time. While the quest is active, her second page applies.
 */
import type { EventChoice, EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";
import { createGraveSealQuest } from "../database/story-records";
import { begins, ifOn, says } from "../writing/commands";
import { VILLAGE_CELLS } from "./village-cells";

const speaks = (text: string): EventCommand => says("Elder Sumi", text, "elder");

/** Sends the player to the characters who can join the party. */
const followerHint = (): EventCommand =>
  ifOn(
    "switch-lyra-recruited",
    [
      ifOn(
        "switch-orin-recruited",
        [speaks("Lyra to count them, and Orin to mend you. Now that’s a watch.")],
        [
          speaks(
            "Nobody stands a watch alone, and you have Lyra. Orin has gone on into the forest. Find him.",
          ),
        ],
      ),
    ],
    [
      ifOn(
        "switch-orin-recruited",
        [speaks("Nobody stands a watch alone, and you have Orin. Lyra is on the farm road. Find her.")],
        [
          speaks(
            "Nobody stands a watch alone. Lyra is on the farm road, past the east gate, and Orin has gone on into the forest.",
          ),
        ],
      ),
    ],
  );

/**
 * Tests the later step first. Once the crypt is open, the key no longer matters, so whether the
 * chest was opened is asked only while the door is still locked.
 */
const keyHint = (): EventCommand =>
  ifOn(
    "switch-catacombs-unlocked",
    [speaks("And the crypt is open. Go down, and see who answers.")],
    [
      ifOn(
        "switch-farm-chest-open",
        [speaks("And you have the crypt key. Its door is in the Old Graveyard, beyond the forest.")],
        [speaks("And you’ll need the crypt key: Toma hid it in a chest between his crops.")],
      ),
    ],
  );

/**
 * Serves the first signing and the later reminder alike. The follower hint has to come first,
 * because every line of the key hint continues it with "And". With Lyra recruited, Orin missing
 * and the chest unopened, the player is sent to find Orin and then to Toma's crops.
 */
const signsUp = (text: string): EventChoice => ({
  text,
  commands: [...begins(createGraveSealQuest()), followerHint(), keyHint()],
});

/**
 * Doesn't begin the quest, so declining on the first page leaves that page in place and the offer
 * can be taken later. Rosa's switch changes only the advice: she is mentioned at the forge until
 * she has joined.
 */
const isNotReady = (): EventChoice => ({
  text: "I’m not ready yet.",
  commands: [
    ifOn(
      "switch-rosa-recruited",
      [
        speaks(
          "Nobody is. Niko has bandages, up by his shop, and Rowan is giving lessons in front of the forge.",
        ),
      ],
      [
        speaks(
          "Nobody is. Niko has bandages, up by his shop. Dain’s forge is down the west lane, and Rosa is in it, looking for something to hit.",
        ),
      ],
    ),
  ],
});

/** The elder has the roster. Her text changes once the player has signed it. */
export const elder = (): MapEvent =>
  mapEvent(
    "event-elder",
    "Elder Sumi",
    ...VILLAGE_CELLS["event-elder"],
    [
      eventPage("page-elder", [
        speaks(
          "Forty years ago we struck the graveyard watch off the roster, because nothing ever happened up there. Now it’s happening down here. Press F5 before it happens to you: it saves.",
        ),
        {
          type: "showChoices",
          prompt: "The roster has a free line.",
          choices: [signsUp("Put me down for the graveyard watch."), isNotReady()],
        },
      ]),
      eventPage(
        "page-elder-signed-up",
        [
          speaks("There’s your name, on the graveyard’s line. I’ve looked at it twice. It’s still there."),
          {
            type: "showChoices",
            prompt: "She taps the roster with her pencil.",
            choices: [signsUp("Tell me again where to go."), isNotReady()],
          },
        ],
        {
          name: "Signed up",
          conditions: [{ type: "quest", questId: createGraveSealQuest().id, state: "active" }],
        },
      ),
    ],
    { spriteAssetId: "asset-sprite-elder", animationAction: "idle", facing: "left" },
  );

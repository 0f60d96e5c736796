import type { EventChoice } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";
import { ifInParty, tells } from "../writing/commands";
import { furnitureSprite } from "../writing/furnish";
import { actorIdOf, FOLLOWERS } from "../writing/people";

/**
 * Removes a member and adds them again, which puts them last. Both happen in one command list, so that players can't
 * save in between: members who are away lose their progress.
 */
const moveToEnd = (name: string): EventChoice => {
  const actorId = actorIdOf(name);
  return {
    text: name,
    commands: [
      ifInParty(
        actorId,
        [
          { type: "removeActor", actorId },
          { type: "addActor", actorId },
          tells(`You cross out ${name}, and write the name in again at the bottom.`),
        ],
        [tells(`${name} isn’t on the list. You can’t be last without being there.`)],
      ),
    ],
  };
};

/** Lets the player choose who fights: only the first three party members do. */
export const marchingOrder = (): MapEvent =>
  mapEvent(
    "event-marching-order",
    "Marching Order",
    27,
    14,
    [
      eventPage("page-marching-order", [
        tells("“MARCHING ORDER. You go first, the next two fight beside you, and the rest keep watch.”"),
        {
          type: "showChoices",
          prompt: "Who goes to the end of the line?",
          choices: [{ text: "Nobody. It’s a good line.", commands: [] }, ...FOLLOWERS.map(moveToEnd)],
        },
      ]),
    ],
    furnitureSprite("lectern"),
  );

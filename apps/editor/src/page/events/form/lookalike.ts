import { eventSprite } from "@halvane/shared/events/event-sprite";
import type { Actor } from "@halvane/shared/model/actors";
import type { Asset } from "@halvane/shared/model/assets";
import type { Enemy } from "@halvane/shared/model/enemies";
import type { CommandContext } from "./form-field";

/** Finds the actor or enemy that looks like the event that contains this command. */
export function lookalike(
  fighters: readonly (Actor | Enemy)[],
  images: readonly Asset[],
  home: CommandContext["home"],
): string | undefined {
  if (!home) return undefined;
  const looks = eventSprite(home.event, home.page, (assetId) => images.some(({ id }) => id === assetId));
  const alike = (key: keyof typeof looks) =>
    fighters.find((fighter) => looks[key] && fighter[key] === looks[key]);
  // One character may have a separate sheet for each action, so the animation set counts too.
  return (alike("spriteAssetId") ?? alike("animationSetId"))?.id;
}

import { figureOf } from "@halvane/shared/events/event-figure";
import type { Actor } from "@halvane/shared/model/actors";
import type { Asset } from "@halvane/shared/model/assets";
import type { Enemy } from "@halvane/shared/model/enemies";
import type { CommandContext } from "./form-field";

/** Which of these actors or enemies looks like the event that the command is written on. */
export function lookalike(
  fighters: readonly (Actor | Enemy)[],
  images: readonly Asset[],
  home: CommandContext["home"],
): string | undefined {
  if (!home) return undefined;
  const looks = figureOf(home.event, home.page, (assetId) => images.some(({ id }) => id === assetId));
  const alike = (key: keyof typeof looks) =>
    fighters.find((fighter) => looks[key] && fighter[key] === looks[key]);
  // The same figure can have a sheet for each thing that it does.
  return (alike("spriteAssetId") ?? alike("animationSetId"))?.id;
}

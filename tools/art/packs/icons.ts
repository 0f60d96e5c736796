/*
 * Turns the icon records of a pack into drawing jobs. Each job plans its icon when it is drawn,
 * then takes one of two paths: skills and status effects become a sign on a plate, and the rest
 * become a picture of a thing, often with an emblem.
 */
import { iconAssetId, iconAssetPath } from "@halvane/shared/content/packs/pack-paths";
import { type GenreIconPlan, planGenreIcon } from "@halvane/shared/content/packs/planning/icons";
import type { PicturesOfPack } from "../drawing/picture-family";
import type { Surface } from "../terrain/surface";
import { type Genre, genreOf } from "./genre";
import { withEmblem } from "./icons/emblems";
import { SKILL_PLATES, STATUS_PLATES } from "./icons/plates";
import { signOf } from "./icons/signs";
import { THINGS } from "./icons/things";
import { tintPaint } from "./icons/tints";

function drawThing({ spec, shape, tint, motif }: GenreIconPlan, genre: Genre): Surface {
  const thing = THINGS[shape];
  if (!thing) throw new Error(`The icon "${spec.id}" has the unknown shape "${shape}".`);
  // The first word found anywhere in the id wins, so the order of the keys matters if an id
  // contains two of them.
  const own = Object.keys(thing.own ?? {}).find((word) => spec.id.includes(word));
  const paint = tintPaint(tint, genre);
  // A picture of its own is returned as it is, without an emblem.
  if (own) return thing.own![own]!(paint, genre);
  const icon = thing.usual[genre](paint, genre);
  return thing.plain ? icon : withEmblem(icon, motif);
}

function drawSign(plan: GenreIconPlan, genre: Genre): Surface {
  // Blood is always red, whatever the tint.
  const tint = plan.spec.id.includes("bleeding") ? "scarlet" : tintPaint(plan.tint, genre);
  const icon = (plan.group === "skill" ? SKILL_PLATES : STATUS_PLATES)[genre](tint);
  // The sign draws straight onto the plate, so the plate must exist first and is also the result.
  signOf(plan, tint)(icon);
  return icon;
}

function drawIcon(plan: GenreIconPlan, genre: Genre): Surface {
  return plan.group === "skill" || plan.group === "status" ? drawSign(plan, genre) : drawThing(plan, genre);
}

/** Draws the icons of a pack's items, skills and status effects. */
export const picturesOf: PicturesOfPack = (pack) =>
  pack.iconSpecs.map((spec) => ({
    assetId: iconAssetId(spec.id),
    path: iconAssetPath(spec.id),
    record: [pack.genre, spec],
    // Planning and drawing wait until this is called, so listing the pictures does not draw them.
    draw: () => drawIcon(planGenreIcon(spec), genreOf(pack)).toImage(),
  }));

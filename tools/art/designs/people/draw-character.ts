import { type CharacterDesign, PART_SLOTS } from "@halvane/shared/content/designs/people/character-design";
import { PART_VARIANTS } from "@halvane/shared/content/designs/people/part-variants";
import { adjust, type ColorValue } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { drawPerson } from "../../figures/person";
import { ACTIONS } from "../../figures/poses/actions";
import { run } from "../../figures/poses/gaits";
import type { Action } from "../../figures/poses/pose";
import { hurt } from "../../figures/poses/reactions";
import type { DrawFrame } from "../../figures/sheets";
import { colorDrawing, type DesignColors, type OwnRamp } from "../colors";
import { drawGeneratedSheet } from "../sheet";
import { ARMS } from "./arms";
import { lookOf } from "./design-look";
import { type Role, STRANGER } from "./roles";

/** Each part in the design's colour, or in its own. */
export function characterColors({ parts, colors, outline }: CharacterDesign): DesignColors {
  const materials = PART_SLOTS.map((slot): [OwnRamp, ColorValue] => {
    const variant = PART_VARIANTS.find((one) => one.slot === slot && one.id === parts[slot]);
    const color = colors[slot] ?? variant?.defaultColor ?? outline;
    // An iris of three pixels must shine to be seen at all.
    return [`own-${slot}`, slot === "eyes" ? adjust(color, 44) : color];
  });
  return { materials: Object.fromEntries(materials), outline };
}

/** Without the leaps, for which a small frame has no room. */
const lowRun: Action = (frame, count) => {
  const step = run(frame, count);
  return { ...step, bob: Math.min(0, step.bob) };
};

/** Weapons are kept close, too. */
const flinch: Action = (frame, count) => ({ ...hurt(frame, count), blade: [-0.2, 0.9, 0.36] });

/** Draws a design's frames in marks, which `characterColors` exchanges for its colours. */
export function drawCharacter(design: CharacterDesign, role: Role = STRANGER): DrawFrame {
  const look = lookOf(design, role);
  const actions = { ...ACTIONS, run: lowRun, hurt: flinch, attack: ARMS[role.arms].attack };
  return (action, frame, count, heading, view) =>
    drawPerson(look, action, frame, count, heading, view, actions);
}

/** The finished sheet of a design. */
export const characterSheet = (design: CharacterDesign, role?: Role): ImageBuffer =>
  colorDrawing(drawGeneratedSheet(drawCharacter(design, role)), characterColors(design));

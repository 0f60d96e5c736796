import type { CharacterDesign } from "@halvane/shared/content/designs/people/character-design";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { drawPerson } from "../../figures/person";
import { ACTIONS } from "../../figures/poses/actions";
import { run } from "../../figures/poses/gaits";
import type { Action } from "../../figures/poses/pose";
import { hurt } from "../../figures/poses/reactions";
import type { DrawFrame } from "../../figures/sheets";
import { colorDrawing } from "../colors";
import { drawGeneratedSheet } from "../sheet";
import { ARMS, type Arms, handBelow } from "./arms";
import { characterColors } from "./colors";
import { lookOf } from "./design-look";
import { type Role, STRANGER } from "./roles";

/** A run without jumps, which wouldn't fit into the small frame. */
const lowRun: Action = (frame, count) => {
  const step = run(frame, count);
  return { ...step, bob: Math.min(0, step.bob) };
};

/** The reaction to a hit, with the weapon close to the body. */
const flinch: Action = (frame, count) => ({ ...hurt(frame, count), blade: [-0.2, 0.9, 0.36] });

/** Lowers a raised staff, so that it fits into the frame together with the circle on the ground. */
const lowCast =
  (isFocus = false): Action =>
  (frame, count) => {
    const spell = isFocus ? handBelow(10, ACTIONS.cast!)(frame, count) : ACTIONS.cast!(frame, count);
    return { ...spell, circle: Math.min(spell.circle, 6) };
  };

/** Draws the frames of a design in placeholder colors, which `characterColors` replaces. */
export function drawCharacter(design: CharacterDesign, role: Role = STRANGER): DrawFrame {
  const look = lookOf(design, role);
  const { attack, isFocus }: Arms = ARMS[role.arms];
  const actions = { ...ACTIONS, run: lowRun, hurt: flinch, cast: lowCast(isFocus), attack };
  return (action, frame, count, heading, view) =>
    drawPerson(look, action, frame, count, heading, view, actions);
}

/** Draws the sheet of a design in its colors. */
export const characterSheet = (design: CharacterDesign, role?: Role): ImageBuffer =>
  colorDrawing(drawGeneratedSheet(drawCharacter(design, role)), characterColors(design));

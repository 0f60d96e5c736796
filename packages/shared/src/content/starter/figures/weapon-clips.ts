/*
 * Builds the hero's long-weapon attack clips, one for each weapon action in each of the eight
 * engine directions. Every clip has four frames with fixed durations, and only the contact frame
 * carries attack boxes beside the body boxes. Spears get a straight line of circles, while other
 * weapons get an arc of rectangles. Sheet rows follow the order of ENGINE_DIRECTIONS_8, and the
 * same row and column index picks both the picture and the hand positions.
 */
import type { AnimationBox, AnimationClip } from "../../../model/animations";
import { directionVector8, ENGINE_DIRECTIONS_8, type VisualDirection } from "../../../model/directions";
import { attackPhases } from "./action-phases";
import { actionWords, HERO_WEAPON_ACTIONS } from "./cast";
import { bodyMeasure, castAttachments, castBodyBoxes, rectangleBox } from "./cast-geometry";
import { sheetHands } from "./cast-hands";

/**
 * Milliseconds per frame, 600 in total. The length is also the number of sheet columns, so adding
 * an entry shifts the frame numbers of all later rows.
 */
const DURATIONS = [120, 160, 80, 240];
/**
 * Zero-based, so the third frame strikes. It has to agree with the active frame that attackPhases
 * gives for four frames.
 */
const CONTACT_FRAME = 2;
const CHEST = -17;

/** Hit boxes along the blade's arc from right to left, as drawn on the sheet. */
function sweepBoxes(direction: VisualDirection): AnimationBox[] {
  // Subtracting the turn starts the arc on the right. For an angle of 0, turn -100 gives 100
  // degrees and a box at (-5, 1), and turn 40 gives one at (20, -29). The radii 26 and 18 flatten
  // the circle.
  const { angleDegrees } = directionVector8(direction);
  return [-100, -65, -30, 5, 40].map((turn, index) => {
    const angle = ((angleDegrees - turn) * Math.PI) / 180;
    const x = Math.round(Math.cos(angle) * 26);
    const y = Math.round(CHEST + Math.sin(angle) * 18);
    return rectangleBox(`sweep-${index + 1}`, "attack", [x, y, 18, 16]);
  });
}

/** Hit boxes in a narrow line: the shaft and the point. */
function thrustBoxes(direction: VisualDirection): AnimationBox[] {
  // Vertical reach is shortened to 80 percent. For x 1 and y 0 the centres lie at 12 to 43, at
  // most 8 apart, so circles of radius 5 overlap without gaps.
  const { x, y } = directionVector8(direction);
  return [12, 20, 28, 36, 43].map((distance, index) => ({
    id: `spear-${index + 1}`,
    kind: "attack",
    shape: {
      shape: "circle",
      x: Math.round(x * distance),
      y: Math.round(CHEST + y * distance * 0.8),
      radius: 5,
    },
    damageMultiplier: 1,
  }));
}

/** Clips for the hero's long weapons, with hit boxes that match the pictures. */
export function createWeaponClips(): AnimationClip[] {
  const body = bodyMeasure("tobble");
  return HERO_WEAPON_ACTIONS.flatMap(({ weapon, action }) => {
    // Needs one entry per sheet frame, row by row, because it is read with the same index as the
    // picture.
    const hands = sheetHands("tobble", action);
    return ENGINE_DIRECTIONS_8.map((direction, row): AnimationClip => {
      const contact = weapon === "spear" ? thrustBoxes(direction) : sweepBoxes(direction);
      return {
        id: `tobble.${action}.${direction}`,
        name: `Tobble ${actionWords(action)} ${actionWords(direction)}`,
        assetId: `asset-sprite-tobble-${weapon}`,
        ownerId: "tobble",
        action,
        direction,
        frames: DURATIONS.map((durationMs, index) => ({
          frame: row * DURATIONS.length + index,
          durationMs,
          attachments: castAttachments(body, hands[row * DURATIONS.length + index]!),
          boxes: [...castBodyBoxes(body), ...(index === CONTACT_FRAME ? contact : [])],
          events: [],
        })),
        loop: false,
        holdFinalFrame: false,
        movementLock: true,
        rotationLock: true,
        interruptible: true,
        phases: attackPhases(DURATIONS.length),
        cancelWindows: [{ startFrame: 3, endFrame: 3 }],
        endBehavior: "idle",
        tags: ["renaissance", "tobble", weapon, direction],
      };
    });
  });
}

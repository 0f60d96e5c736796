import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { HitShape } from "@halvane/shared/model/hit-shapes";
import type { Point } from "@halvane/shared/model/identifiers";

interface Figure extends Point {
  scaleX: number;
  scaleY: number;
  /** The number of frame pixels above the feet. */
  displayOriginY: number;
}

/** Space above the head, in frame pixels. */
const HEADROOM = 4;

/** Returns the top of a character's head. Mirrored animations already store mirrored points. */
export function entityHeadPosition(figure: Figure, frame: AnimationFrame | undefined): Point {
  const crown = frame?.attachments.find(({ id }) => id === "head-top");
  const head = crown ?? frame?.attachments.find(({ id }) => id === "head");
  if (head) {
    const top = head.y - (crown ? 0 : HEADROOM);
    return { x: figure.x + head.x * figure.scaleX, y: figure.y + top * Math.abs(figure.scaleY) };
  }
  const hurtBoxes = frame?.boxes.filter(({ kind }) => kind === "hurt") ?? [];
  const top =
    hurtBoxes.length > 0
      ? Math.min(...hurtBoxes.map(({ shape }) => topOf(shape))) - HEADROOM
      : -figure.displayOriginY;
  return { x: figure.x, y: figure.y + top * Math.abs(figure.scaleY) };
}

/** Returns a height between the feet and the head. */
export function entityFeedbackY(figure: Figure, frame: AnimationFrame | undefined, ratio = 0.75): number {
  return figure.y - Math.max(1, figure.y - entityHeadPosition(figure, frame).y) * ratio;
}

function topOf(shape: HitShape): number {
  return shape.y - (shape.shape === "circle" ? shape.radius : shape.height / 2);
}

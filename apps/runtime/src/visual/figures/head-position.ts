import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { HitShape } from "@halvane/shared/model/hit-shapes";
import type { Point } from "@halvane/shared/model/identifiers";

interface Figure extends Point {
  scaleX: number;
  scaleY: number;
  /** Pixels of the frame above the feet. */
  displayOriginY: number;
}

/** Above the crown, in pixels of the frame. */
const HEADROOM = 4;

/** The point at the top of a figure's head. The points of a mirrored clip are stored mirrored already. */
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

/** A height between a figure's feet and its head. */
export function entityFeedbackY(figure: Figure, frame: AnimationFrame | undefined, ratio = 0.75): number {
  return figure.y - Math.max(1, figure.y - entityHeadPosition(figure, frame).y) * ratio;
}

function topOf(shape: HitShape): number {
  return shape.y - (shape.shape === "circle" ? shape.radius : shape.height / 2);
}

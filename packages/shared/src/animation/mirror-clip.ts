import { type AnimationClip, type AnimationFrame, clipOwnerKey } from "../model/animations";
import type { VisualDirection } from "../model/directions";
import { createId } from "../model/record-ids";

const MIRRORED: Readonly<Partial<Record<VisualDirection, VisualDirection>>> = {
  east: "west",
  west: "east",
  northeast: "northwest",
  northwest: "northeast",
  southeast: "southwest",
  southwest: "southeast",
};

/** The mirrored direction. Undefined for north and south. */
export function mirroredDirection(direction: VisualDirection): VisualDirection | undefined {
  return MIRRORED[direction];
}

// Subtracts instead of negating, so that 0 doesn't become -0.
const acrossFeet = <Place extends { x: number }>(place: Place): Place => ({ ...place, x: 0 - place.x });

export function mirrorFrame(frame: AnimationFrame): AnimationFrame {
  return {
    ...structuredClone(frame),
    attachments: frame.attachments.map(acrossFeet),
    boxes: frame.boxes.map((box) => ({ ...box, shape: acrossFeet(box.shape) })),
  };
}

/** Creates a mirrored clip: the same cells flipped about the feet, with boxes and points on the other side. */
export function mirrorClip(
  clip: AnimationClip,
  nextId: (direction: VisualDirection) => string,
): AnimationClip | undefined {
  const direction = mirroredDirection(clip.direction);
  if (!direction) return undefined;
  const { mirrored, ...source } = structuredClone(clip);
  // Matches only the last direction in the clip's name, because a character's own name can contain one, such as
  // "Rider of the east".
  const facing = new RegExp(`\\b${clip.direction}\\b(?!.*\\b${clip.direction}\\b)`);
  return {
    ...source,
    ...(!mirrored && { mirrored: true }),
    id: nextId(direction),
    name: clip.name.replace(facing, direction),
    direction,
    frames: clip.frames.map(mirrorFrame),
    mirrorSource: clip.id,
  };
}

/** Replaces the set's clip for the mirrored direction, or adds the clip at the end. */
export function withMirroredClip(
  clips: readonly AnimationClip[],
  source: AnimationClip,
): { clips: AnimationClip[]; mirrored: AnimationClip } | undefined {
  const direction = mirroredDirection(source.direction);
  const position = clips.findIndex(
    (clip) =>
      clipOwnerKey(clip) === clipOwnerKey(source) &&
      clip.action === source.action &&
      clip.direction === direction,
  );
  const replaced = clips[position];
  const mirrored = mirrorClip(source, (facing) => {
    const id = source.id.replace(source.direction, facing);
    const isTaken = clips.some((clip) => clip.id === id && clip !== replaced);
    return isTaken ? (replaced?.id ?? createId("clip")) : id;
  });
  if (!mirrored) return undefined;
  return { clips: replaced ? clips.with(position, mirrored) : [...clips, mirrored], mirrored };
}

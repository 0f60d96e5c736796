/*
 * Checks on real shipped clips that the two authoring functions put their events on the right
 * frame and at the right point, and that they leave unsuitable clips alone. Each test takes a
 * private copy through `authored`, which runs the projectile step before the particle step, and
 * reads the result as short strings from `eventsOf`.
 */
import { expect, it } from "vitest";
import type { AnimationClip } from "../../model/animations";
import { createProductionPackClips } from "../starter/pictures/renaissance-art";
import { authorCastParticleEvents, authorEnemyProjectileEvents } from "./frame-events";

const shipped = createProductionPackClips();

/**
 * The deep copy matters because both functions push into the frames' own arrays. Without it, the
 * first case would leave its events in `shipped`, and later cases would be skipped as already
 * done. `changes` are laid over the copy and are not cloned themselves.
 */
function authored(clip: AnimationClip, changes: Partial<AnimationClip> = {}): AnimationClip {
  const copy = { ...structuredClone(clip), ...changes };
  authorEnemyProjectileEvents([copy]);
  authorCastParticleEvents([copy]);
  return copy;
}

const release = shipped.find(({ id }) => id === "spitter.release.s")!;
/**
 * Turns a clip into entries such as "3 projectile": the frame's index, then the event's type.
 */
const eventsOf = ({ frames }: AnimationClip) =>
  frames.flatMap(({ events }, index) => events.map(({ type }) => `${index} ${type}`));

// Position 9 lies past the end and is clamped to the last index, 5. Without phases the middle
// counts: six frames give floor(6 / 2) = 3.
it.each([
  ["the frame that hits", { phases: { startupFrames: [], activeFrames: [3], recoveryFrames: [] } }, 3],
  ["the last frame", { phases: { startupFrames: [], activeFrames: [9], recoveryFrames: [] } }, 5],
  ["the middle", { phases: undefined }, 3],
])("adds one projectile at the spitter's hand on %s", (_, changes, frame) => {
  const clip = authored(release, changes as Partial<AnimationClip>);
  expect(eventsOf(clip)).toEqual([`${frame} projectile`, `${frame} particle`]);
  const { attachments } = clip.frames[frame]!;
  const place = (id: string) => attachments.filter((point) => point.id === id).map(({ x, y }) => [x, y]);
  // Comparing whole lists also shows that the particle step reuses the spell origin and adds no
  // second one.
  expect(place("spell-origin")).toEqual(place("main-hand"));
  // A second pass over a finished clip must change nothing.
  expect(authored(clip)).toEqual(clip);
});

it("skips characters without a hand position or without a spell", () => {
  const cast = shipped.find(({ id }) => id === "nadia.cast.s")!;
  const handless = cast.frames.map((frame) => ({
    ...frame,
    attachments: frame.attachments.filter(({ id }) => id === "center"),
  }));
  expect(eventsOf(authored(cast))).toEqual(["3 particle"]);
  // With only "center" left, neither of the particle step's anchors, "main-hand" and "chest", can
  // be found.
  expect(eventsOf(authored(cast, { frames: handless }))).toEqual([]);
  // Without a direction, the last part removed is the action: "spitter.release" gives the key
  // "spitter", which has no entry.
  expect(eventsOf(authored(release, { id: "spitter.release" }))).toEqual([]);
});

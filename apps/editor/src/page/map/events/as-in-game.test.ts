import { startWithoutWindow } from "@halvane/runtime/fixtures/game-without-window";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { type EventPage, FACING_DIRECTIONS, type MapEvent } from "@halvane/shared/model/map-events";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { newEvent } from "../../events/event-records";
import { actionChoices, setGraphic } from "../../events/page-graphic";
import { resolveEventVisual } from "./event-visuals";

const FACINGS = Object.keys(FACING_DIRECTIONS) as MapEvent["facing"][];
/** Frames until the longest animation has ended. */
const AT_REST_FRAMES = 80;

const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
const SWITCH = starter.database.switches[0]!.id;
const IS_ON: EventPage["conditions"] = [{ type: "switch", switchId: SWITCH, value: true }];

/**
 * One event for each object of the starter art and each pair of its poses: the first page shows one pose, the second
 * page the other.
 */
function thingsInAllPoses(): MapEvent[] {
  const things = starter.assets.filter(({ id }) => id.startsWith("asset-object-"));
  return things.flatMap(({ id }) => {
    const event = newEvent();
    const [page] = event.pages;
    setGraphic(page!, id, starter.animations);
    const { animationAction: _action, ...plain } = page!;
    const poses = [undefined, ...actionChoices(page!, starter.animations)];
    const posed = (action: string | undefined) => ({ ...plain, ...(action && { animationAction: action }) });
    return poses.flatMap((before) =>
      poses.map((after, index) => ({
        ...event,
        id: [id, before, after].join("."),
        facing: FACINGS[index % FACINGS.length]!,
        pages: [posed(before), { ...posed(after), conditions: IS_ON }],
      })),
    );
  });
}

it("shows every object as in the game, even after its page has changed and changed back", async () => {
  const [field] = starter.maps;
  const maps = [{ ...field!, events: thingsInAllPoses() }];
  const { scene, debug, play } = await startWithoutWindow({ ...starter, maps });
  const inGame = () =>
    Object.fromEntries(
      scene.world.eventVisuals.map(({ event, object }) => {
        const { texture, frame } = object as Phaser.GameObjects.Sprite;
        const clip = starter.animations.find(
          (clip) =>
            clip.assetId === texture.key &&
            clip.frames.some((shown) => String(shown.frame) === String(frame.name)),
        );
        // Looping animations, such as flames, may show any frame.
        return [event.id, `${texture.key} ${clip?.loop ? clip.frames[0]!.frame : frame.name}`];
      }),
    );
  const onMap = (pageIndex: number) =>
    Object.fromEntries(
      scene.world.eventVisuals.map(({ event }) => {
        const pages = [{ ...event.pages[pageIndex]!, conditions: [] }];
        const visual = resolveEventVisual({ ...event, pages }, starter);
        return [event.id, `${visual?.assetId} ${visual?.frame}`];
      }),
    );
  await play(1);
  expect(inGame()).toEqual(onMap(0));
  for (const value of [true, false, true]) {
    await debug.runCommands([{ type: "setSwitch", switchId: SWITCH, value }]);
    await play(AT_REST_FRAMES);
    expect(inGame(), String(value)).toEqual(onMap(value ? 1 : 0));
  }
});

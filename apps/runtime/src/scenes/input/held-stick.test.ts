import { someCommand } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import { afterEach, expect, it, vi } from "vitest";
import type { RuntimeEventVisual } from "../../core/game-world";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";
import { SHIPPED_WORLDS } from "../../fixtures/shipped-worlds";
import { reactsToPlayer } from "../../systems/events/showing/event-pages";
import { isWayOut } from "../../systems/events/ways/closed-ways";
import { cellOfEvent, SIDES } from "../../systems/events/ways/event-cells";
import { isWallCell } from "../../systems/movement/walls";

/** Length of a key press in frames. */
const PRESS = 6;
const WALKS_ON = 20;
const LONGEST = 1200;

/** Holds a direction, and the interact button while `opens` is true. */
type Player = (game: GameWithoutWindow, way: Readonly<Point>, opens: boolean) => void;

const byKeys: Player = ({ scene }, { x, y }, opens) => {
  const { left, right, up, down, interact } = scene.world.keys!;
  left.isDown = x < 0;
  right.isDown = x > 0;
  up.isDown = y < 0;
  down.isDown = y > 0;
  if (opens && !interact.isDown) scene.actionQueue.push("interact");
  interact.isDown = opens;
};

const byPad: Player = (_, { x, y }, opens) => {
  const buttons = [{ pressed: opens, value: Number(opens) }];
  const pad = { index: 0, id: "Pad", connected: true, mapping: "standard", axes: [x, y], buttons };
  vi.spyOn(navigator, "getGamepads").mockReturnValue([pad as unknown as Gamepad]);
};

afterEach(() => vi.restoreAllMocks());

function leadsOn({ scene }: GameWithoutWindow, visual: RuntimeEventVisual): boolean {
  const { world, bundle } = scene;
  const commands = visual.event.pages[visual.pageIndex]?.commands ?? [];
  const fights = someCommand(commands, ({ type }) => type === "startBattle", bundle.commonEvents);
  return reactsToPlayer(visual) && (fights || isWayOut(world, visual));
}

/** Walks into every exit and every battle while holding the direction, and returns the places reached. */
async function walkOn(bundle: ProjectBundle, player: Player): Promise<string[]> {
  const game = await startWithoutWindow(bundle);
  const { scene, debug, play, playUntil } = game;
  const { world, state } = scene;
  const reached: string[] = [];
  for (const { id: mapId, events } of bundle.maps) {
    for (const { id } of events) {
      debug.transfer(mapId, 0, 0);
      await play(2);
      const visual = world.eventVisuals.find(({ event }) => event.id === id);
      if (!visual || !leadsOn(game, visual)) continue;
      const { x, y } = cellOfEvent(scene.map!, visual);
      const side = SIDES.find((side) => !isWallCell(scene.map!, x + side.x, y + side.y));
      if (!side) continue;
      debug.transfer(mapId, x + side.x, y + side.y);
      await play(2);
      const way = { x: -side.x, y: -side.y };
      player(game, way, false);
      await play(PRESS);
      player(game, way, true);
      await play(PRESS);
      player(game, way, false);
      await playUntil(() => !world.busy || world.combat !== undefined, LONGEST);
      await play(WALKS_ON);
      const { x: toX, y: toY } = state.playerPosition;
      const where = world.combat ? "a fight on" : "";
      reached.push(`${id}: ${where} ${state.currentMapId} ${toX.toFixed(2)} ${toY.toFixed(2)}`);
      player(game, { x: 0, y: 0 }, false);
      await playUntil(() => {
        if (world.combat && !world.finishingBattle) debug.defeatEnemies();
        return !world.busy && !world.battleMode;
      }, LONGEST);
    }
  }
  return reached;
}

it.each(SHIPPED_WORLDS)("in %s, a held stick leads to the same places as held keys", async (_, frozen) => {
  const bundle = structuredClone(frozen);
  bundle.manifest.settings.display.mapTransition.style = "none";
  bundle.manifest.settings.display.battleTransition.style = "none";
  const reached = await walkOn(bundle, byKeys);
  expect(reached.some((place) => place.includes("a fight"))).toBe(true);
  expect(await walkOn(bundle, byPad)).toEqual(reached);
});

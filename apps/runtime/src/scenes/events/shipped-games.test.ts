import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { installGenrePack } from "@halvane/shared/content/packs/install-pack";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS, ProjectTemplateSchema } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { entryBody } from "../../core/game-world";
import { type GameWithoutWindow, startWithoutWindow } from "../../fixtures/game-without-window";
import { isGuarded, isWayOut } from "../../systems/events/ways/closed-ways";
import { cellOfEvent, SIDES } from "../../systems/events/ways/event-cells";
import { isWallCell } from "../../systems/movement/walls";
import { loadSave, saveGame } from "../save-slots";

const SECOND = 62;
const LONGEST_SCENE = 60 * SECOND;

const starter = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
const GAMES: Record<string, ProjectBundle> = {
  "the sample game": createSampleProjectBundle(),
  ...Object.fromEntries(
    ProjectTemplateSchema.options.map((template) => [
      `a new project, ${template}`,
      createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template }),
    ]),
  ),
  ...Object.fromEntries(PACKS.map((pack) => [pack.name, installGenrePack(starter, pack).bundle])),
};
for (const { manifest, maps } of Object.values(GAMES)) {
  manifest.settings.display.mapTransition.style = "none";
  manifest.settings.display.battleTransition.style = "none";
  // Wait commands run on the system's clock.
  for (const { commands } of maps.flatMap(({ events }) => events.flatMap(({ pages }) => pages)))
    visitCommands(commands, (command) => {
      if (command.type === "wait") command.durationMs = 0;
    });
}

it.each(Object.entries(GAMES))("no event blocks an exit forever in %s", async (_name, bundle) => {
  const { scene, debug, play } = await startWithoutWindow(bundle);
  const closed: string[] = [];
  for (const { id, events } of bundle.maps) {
    debug.transfer(id, 0, 0);
    await play(1);
    const { world } = scene;
    const map = scene.map!;
    for (const { event, object } of world.eventVisuals) {
      const body = entryBody(object);
      if (body) body.enable = event.pages.some(({ collision }) => collision);
    }
    expect(world.eventVisuals.length).toBeLessThanOrEqual(events.length);
    for (const visual of world.eventVisuals.filter((visual) => isWayOut(world, visual))) {
      const { x, y } = cellOfEvent(map, visual);
      for (const side of SIDES) {
        const from = { x: x + 2 * side.x, y: y + 2 * side.y };
        if (!isWallCell(map, from.x, from.y) && isGuarded(map, world, visual, from))
          closed.push(`${id} ${visual.event.id}`);
      }
    }
  }
  expect(closed).toEqual([]);
});

/** The player's items, party, switches, variables and quests. */
function progressOf({ scene }: GameWithoutWindow) {
  const { inventory, currency, switches, variables, selfSwitches, quests, partyActorIds } = scene.state;
  return structuredClone({ inventory, currency, switches, variables, selfSwitches, quests, partyActorIds });
}

/** Plays until no event is running, and wins every battle at once. */
async function settle({ scene, debug, play, playUntil }: GameWithoutWindow): Promise<boolean> {
  const { world, eventSystem } = scene;
  await play(3);
  return playUntil(() => {
    if (world.combat && !world.finishingBattle) debug.defeatEnemies();
    return !world.busy && !world.battleMode && !eventSystem.runs.beforeScene;
  }, LONGEST_SCENE);
}

it.each(Object.entries(GAMES).filter(([, { maps }]) => maps.some(({ events }) => events.length > 0)))(
  "in %s, loads and battles neither undo events nor restart arrival pages",
  async (_name, bundle) => {
    const game = await startWithoutWindow(bundle);
    const { scene, debug, texts } = game;
    const { state, world } = scene;
    const faults: string[] = [];
    const interrupt = async (what: string, how: () => void) => {
      const before = progressOf(game);
      const begun = new Set(world.visit.begun);
      texts.length = 0;
      how();
      if (!(await settle(game))) faults.push(`${what}: never ends`);
      // An arrival page whose conditions have just become true may start.
      if (world.visit.begun.size > begun.size) return;
      if (texts.length > 0) faults.push(`${what}: says ${texts.join()}`);
      return before;
    };
    for (const { id: mapId, events } of bundle.maps) {
      for (const { id, x, y } of events) {
        const what = `${mapId} ${id}`;
        if (state.currentMapId !== mapId) debug.transfer(mapId, x, y);
        if (!(await settle(game))) faults.push(`${what}: its map never begins`);
        const visual = world.eventVisuals.find(({ event }) => event.id === id);
        if (state.currentMapId !== mapId || !visual || visual.pageIndex < 0) continue;
        void debug.runEvent(id);
        if (!(await settle(game))) faults.push(`${what}: never ends`);
        if (world.gameOver) break;
        const before = await interrupt(`${what}, a load`, () => {
          saveGame(scene, 0);
          expect(loadSave(scene, 0)).toBe(true);
        });
        if (before) expect.soft(progressOf(game), `${what}, a load`).toEqual(before);
        await interrupt(
          `${what}, a fight`,
          () => void debug.startBattle([bundle.database.enemies[0]!.id], "on-map"),
        );
      }
    }
    expect(faults).toEqual([]);
  },
);

import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { readExamplePlugin } from "@halvane/shared/fixtures/example-plugin";
import {
  InstalledPluginSchema,
  PLUGIN_HOOKS,
  PLUGIN_PERMISSIONS,
  PluginConfigurationFieldSchema,
  type PluginConfigurationValue,
} from "@halvane/shared/model/plugins";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { readPluginContributions, readPluginManifest } from "@halvane/shared/plugins/plugin-files";
import { validateProject } from "@halvane/shared/validation/validate-project";
import { expect, it } from "vitest";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { readRecordsInPlay, recordsInPlay } from "../standalone/records-in-play";
import { loadSave, quickSave } from "./save-slots";

const SECOND = 62;

/** A new project with the plugin that the page on plugins shows. */
async function projectWithExample(configuration: Record<string, PluginConfigurationValue> = {}) {
  const files = await readExamplePlugin();
  const { manifest, diagnostics } = readPluginManifest(files["plugin.json"]!);
  expect(diagnostics).toEqual([]);
  const read = readPluginContributions(files["contributions.json"]!, manifest!);
  expect(read.diagnostics).toEqual([]);
  const { commonEvents, switches, variables } = read.contributions!;
  const project = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  project.plugins.push(InstalledPluginSchema.parse({ manifest, configuration }));
  project.commonEvents.push(...commonEvents);
  project.database.switches.push(...switches);
  project.database.variables.push(...variables);
  return project;
}

it("the example for authors uses all that a plugin can have, and nothing is wrong with it", async () => {
  const project = await projectWithExample();
  const { hooks, permissions, configuration } = project.plugins[0]!.manifest;
  expect(hooks.map(({ hook }) => hook)).toEqual(Object.keys(PLUGIN_HOOKS));
  expect([...permissions].sort()).toEqual([...PLUGIN_PERMISSIONS].sort());
  const types = PluginConfigurationFieldSchema.options.map(({ shape }) => shape.type.value);
  expect(configuration.map(({ type }) => type).sort()).toEqual(types.sort());
  const found = validateProject(project).filter(({ location }) => /Plugins|Luck/.test(location));
  expect(found).toEqual([]);
});

it("the example for authors does what its page says, in a finished game", async () => {
  const project = await projectWithExample({ coins: 7, weather: "snow", word: "clover" });
  const game = await startWithoutWindow(readRecordsInPlay(recordsInPlay(project)));
  const { scene, texts, debug, play, playUntil } = game;
  const { state, world } = scene;
  await play(SECOND);
  expect(state.currency).toBe(107);
  expect(state.weather.kind).toBe("snow");
  // Only coming to a map brings the snow.
  await debug.runCommands([{ type: "setWeather", weather: "rain", intensity: 1, durationMs: 0 }]);

  state.actorHp[state.controlledActorId] = 1;
  void debug.startBattle([project.database.enemies[0]!.id], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  expect(texts).toEqual(["Luck is with you."]);
  debug.defeatEnemies();
  expect(await playUntil(() => state.actorHp[state.controlledActorId]! > 1, 5 * SECOND)).toBe(true);

  await play(SECOND);
  const { currency } = state;
  quickSave(scene);
  expect(loadSave(scene, 0)).toBe(true);
  await play(SECOND);
  expect(texts).toEqual(["Luck is with you.", "Welcome back."]);
  expect([state.currency, state.weather.kind]).toEqual([currency, "rain"]);
});

/*
 * Installs example plugins into new projects and checks that they validate and work in play. The
 * plugin files are read once, and each test builds its own project from one set of them. The tests
 * that play pass the project through `recordsInPlay` and `readRecordsInPlay` first, so the game
 * starts from that result and not from the bundle itself. They then advance the game or run the
 * plugin's common events, and compare the game's state with exact values.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { readExamplePlugins } from "@halvane/shared/fixtures/example-plugin";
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

const plugins = await readExamplePlugins();

/** A new project with an example plugin from the documentation. */
function projectWith(
  files: Record<string, string>,
  configuration: Record<string, PluginConfigurationValue> = {},
) {
  // The diagnostics are compared before `manifest!` is used, so a broken example fails with its
  // messages and not with an error about a missing manifest.
  const { manifest, diagnostics } = readPluginManifest(files["plugin.json"]!);
  expect(diagnostics).toEqual([]);
  const read = readPluginContributions(files["contributions.json"]!, manifest!);
  expect(read.diagnostics).toEqual([]);
  const { commonEvents, switches, variables } = read.contributions!;
  const project = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  project.plugins.push(InstalledPluginSchema.parse({ manifest, configuration }));
  // The installed plugin holds just the manifest and the configuration. What it contributes has to
  // be added to the project's own lists, where its events, switches and variables are looked up by
  // id.
  project.commonEvents.push(...commonEvents);
  project.database.switches.push(...switches);
  project.database.variables.push(...variables);
  return project;
}

/**
 * Validation covers the whole project, so this keeps the issues whose location names something of
 * the example plugins. The match ignores case.
 */
const pluginIssues = (project: ReturnType<typeof projectWith>) =>
  validateProject(project).filter(({ location }) => /Plugins|Luck|gift|safe|die/i.test(location));

// The exact amount also shows that the gift comes once: a second one within the time played would
// make 100.
it.each([
  ["gives 50 gold", {}, 50],
  ["gives nothing when its setting is off", { gift: false }, 0],
])("the first example plugin %s", async (_case, configuration, gold) => {
  const project = projectWith(plugins.first, configuration);
  expect(pluginIssues(project)).toEqual([]);
  const game = await startWithoutWindow(readRecordsInPlay(recordsInPlay(project)));
  await game.play(SECOND);
  expect(game.scene.state.currency).toBe(gold);
});

it("the code lock opens with the right code only, also if the player cancels after it was locked again", async () => {
  const project = projectWith(plugins.lock);
  expect(pluginIssues(project)).toEqual([]);
  const { scene, debug, answers } = await startWithoutWindow(readRecordsInPlay(recordsInPlay(project)));
  const { switches } = scene.state;
  const cancelled = undefined;
  const opened: boolean[] = [];
  // The cancelled answer comes right after the correct one, so a lock that still compared the
  // earlier 417 would open on the third round and fail the test.
  for (const code of [416, 417, cancelled]) {
    // Locks the safe before each round, so a `true` afterwards can't be left over from the round
    // before.
    switches["safe-open"] = false;
    answers.push(code);
    await debug.runCommands([{ type: "callCommonEvent", commonEventId: "safe-lock" }]);
    opened.push(switches["safe-open"]);
  }
  expect(opened).toEqual([false, true, false]);
});

it("the die stops when the player presses the key, and turns its switch on for 4 or more", async () => {
  const project = projectWith(plugins.die);
  expect(pluginIssues(project)).toEqual([]);
  const { scene, debug } = await startWithoutWindow(readRecordsInPlay(recordsInPlay(project)));
  const { switches, variables } = scene.state;
  let pressedAt = 0;
  // The getter runs on every read, so the button counts as pressed as soon as the number reaches
  // `pressedAt`. An unset number becomes NaN, which is never high enough.
  Object.defineProperty(scene, "eventGamepadButtons", {
    get: () => [Number(variables["die-number"]) >= pressedAt],
  });
  const throws: unknown[] = [];
  // The presses come after the count has passed six, and the result must be back within 1 to 6: 10
  // gives 4, 9 gives 3, and 12 gives 6, not 0. Each result is below the next `pressedAt`, so the
  // button is up again when the next throw starts.
  for (pressedAt of [10, 9, 12]) {
    await debug.runCommands([{ type: "callCommonEvent", commonEventId: "die-throw" }]);
    throws.push([variables["die-number"], switches["die-high"]]);
  }
  expect(throws).toEqual([
    [4, true],
    [3, false],
    [6, true],
  ]);
});

it("the full example plugin has every hook, permission and kind of setting, and no issues", () => {
  const project = projectWith(plugins.full);
  const { hooks, permissions, configuration } = project.plugins[0]!.manifest;
  // Hooks have to be in the order of `PLUGIN_HOOKS`. Permissions and kinds of setting are sorted
  // first, so their order is free, but each must occur exactly once.
  expect(hooks.map(({ hook }) => hook)).toEqual(Object.keys(PLUGIN_HOOKS));
  expect([...permissions].sort()).toEqual([...PLUGIN_PERMISSIONS].sort());
  const types = PluginConfigurationFieldSchema.options.map(({ shape }) => shape.type.value);
  expect(configuration.map(({ type }) => type).sort()).toEqual(types.sort());
  expect(pluginIssues(project)).toEqual([]);
});

it("the full example plugin works in a build as documented", async () => {
  const project = projectWith(plugins.full, { coins: 7, weather: "snow", word: "clover" });
  const game = await startWithoutWindow(readRecordsInPlay(recordsInPlay(project)));
  const { scene, texts, debug, play, playUntil } = game;
  const { state, world } = scene;
  await play(SECOND);
  expect(state.currency).toBe(107);
  expect(state.weather.kind).toBe("snow");
  // The plugin starts the snow only on arrival.
  await debug.runCommands([{ type: "setWeather", weather: "rain", intensity: 1, durationMs: 0 }]);

  // With 1 HP left, any healing after the victory shows. The battle isn't awaited, because it
  // needs the `play` calls below to advance.
  state.actorHp[state.controlledActorId] = 1;
  void debug.startBattle([project.database.enemies[0]!.id], "on-map");
  await playUntil(() => world.combat !== undefined, SECOND);
  expect(texts).toEqual(["Luck is with you."]);
  debug.defeatEnemies();
  expect(await playUntil(() => state.actorHp[state.controlledActorId]! > 1, 5 * SECOND)).toBe(true);

  // Gives the rewards of the battle time to arrive, so the amount noted here is the one that gets
  // saved.
  await play(SECOND);
  const { currency } = state;
  quickSave(scene);
  expect(loadSave(scene, 0)).toBe(true);
  await play(SECOND);
  expect(texts).toEqual(["Luck is with you.", "Welcome back."]);
  // The same currency and the rain show that loading doesn't repeat what the plugin does on
  // arrival, which would bring back the snow.
  expect([state.currency, state.weather.kind]).toEqual([currency, "rain"]);
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import {
  InstalledPluginSchema,
  PLUGIN_HOOKS,
  PLUGIN_PERMISSIONS,
  type PluginHookName,
} from "@halvane/shared/model/plugins";
import { expect, it } from "vitest";
import { type PluginHookFailure, PluginHookRunner } from "./plugin-hook-runner";

type Bindings = Partial<Record<PluginHookName, string[]>>;

/** A runner whose events end when the test ends them. */
function createRunner(plugins: Record<string, Bindings>) {
  const bundle = createSmallProject();
  bundle.plugins = Object.entries(plugins).map(([id, bindings]) =>
    InstalledPluginSchema.parse({
      manifest: {
        id,
        name: id.toUpperCase(),
        version: "1.0.0",
        engine: { minimumVersion: "0.0.1" },
        permissions: PLUGIN_PERMISSIONS,
        hooks: Object.entries(bindings).flatMap(([hook, eventIds]) =>
          eventIds.map((commonEventId) => ({ hook, commonEventId })),
        ),
      },
    }),
  );
  const started: string[] = [];
  const failures: PluginHookFailure[] = [];
  const running = new Map<string, { end: () => void; fail: (message: string) => void }>();
  const runner = new PluginHookRunner({
    bundle,
    runCommonEvent: (label, eventId) => {
      started.push(`${label}: ${eventId}`);
      return new Promise((resolve, reject) =>
        running.set(eventId, { end: resolve, fail: (message) => reject(new Error(message)) }),
      );
    },
    onFailure: (failure) => failures.push(failure),
  });
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  const finish = async (eventId: string, message?: string) => {
    const event = running.get(eventId)!;
    if (message === undefined) event.end();
    else event.fail(message);
    await settle();
  };
  return { runner, started, failures, finish, settle };
}

it("runs the hooks' events one after the other", async () => {
  const { runner, started, finish, settle } = createRunner({
    "plugin-a": { "battle-end": ["spoils"], "map-enter": ["greet"] },
    "plugin-b": { "map-enter": ["wave"] },
  });
  let entered = false;
  void runner.fire("battle-end");
  void runner.fire("map-enter").then(() => {
    entered = true;
  });
  await settle();
  expect(started).toEqual(["PLUGIN-A · battle-end: spoils"]);
  await finish("spoils");
  await finish("greet");
  expect(entered).toBe(false);
  await finish("wave");
  expect(entered).toBe(true);
  expect(started).toHaveLength(3);
});

it("resolves at once for a hook without events, and for one triggered by a plugin's event", async () => {
  const { runner, started, finish, settle } = createRunner({
    "plugin-a": { "game-start": ["intro"], "battle-start": ["cry"] },
  });
  void runner.fire("game-start");
  await runner.fire("menu-open");
  await settle();
  await runner.fire("battle-start");
  expect(started).toHaveLength(1);
  await finish("intro");
  expect(started[1]).toContain("cry");
});

it("disables a plugin whose event fails, and continues with the others", async () => {
  const { runner, started, failures, finish } = createRunner({
    "plugin-a": { "map-enter": ["torn", "second"] },
    "plugin-b": { "map-enter": ["wave"] },
  });
  const entering = runner.fire("map-enter");
  await new Promise((resolve) => setTimeout(resolve));
  await finish("torn", "No such thing.");
  await finish("wave");
  await entering;
  expect(started.map((line) => line.split(": ")[1])).toEqual(["torn", "wave"]);
  expect(failures).toEqual([
    { pluginId: "plugin-a", pluginName: "PLUGIN-A", hook: "map-enter", message: "No such thing." },
  ]);
  expect(runner.failedPluginIds).toEqual(["plugin-a"]);
  expect(Object.keys(PLUGIN_HOOKS).filter((hook) => runner.has(hook as PluginHookName))).toEqual([
    "map-enter",
  ]);
});

it("cancels the hooks of a game that was left", async () => {
  const { runner, started, finish } = createRunner({
    "plugin-a": { "map-enter": ["greet", "gift"], "save-loaded": ["welcome"] },
  });
  void runner.fire("map-enter");
  await new Promise((resolve) => setTimeout(resolve));
  runner.abandon();
  void runner.fire("save-loaded");
  await finish("greet");
  expect(started.map((line) => line.split(": ")[1])).toEqual(["greet", "welcome"]);
});

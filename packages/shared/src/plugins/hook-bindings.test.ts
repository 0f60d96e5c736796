/*
 * Checks which plugins may act on the game: the hook bindings they contribute and the switch and
 * variable values their settings produce. Plugins are built through the real schema, so defaults
 * are filled in as they are for installed ones. No test passes an engine version, so compatibility
 * is judged against `ENGINE_VERSION`.
 */
import { describe, expect, it } from "vitest";
import { InstalledPluginSchema } from "../model/plugins";
import { pluginConfigurationAssignment, resolvePluginHooks } from "./hook-bindings";

/**
 * `manifest` is merged shallowly: a given `permissions` or `hooks` list replaces the default one
 * entirely.
 */
function plugin(id: string, manifest: object = {}, installed: object = {}) {
  return InstalledPluginSchema.parse({
    manifest: {
      id,
      name: id.toUpperCase(),
      version: "1",
      engine: { minimumVersion: "0.1.0" },
      permissions: ["combat"],
      hooks: ["first", "second"].map((commonEventId) => ({ hook: "battle-end", commonEventId })),
      ...manifest,
    },
    ...installed,
  });
}

/**
 * Counts as too new only while `ENGINE_VERSION` is below 9.
 */
const tooNew = { engine: { minimumVersion: "9" } };

describe("resolvePluginHooks", () => {
  it("returns the bindings of compatible, enabled plugins in load order", () => {
    const plugins = [
      plugin("disabled", {}, { enabled: false }),
      plugin("too-new", tooNew),
      plugin("unpermitted", { permissions: ["ui"] }),
      plugin("good"),
    ];
    expect(resolvePluginHooks(plugins, "battle-end")).toEqual([
      { pluginId: "good", pluginName: "GOOD", commonEventId: "first" },
      { pluginId: "good", pluginName: "GOOD", commonEventId: "second" },
    ]);
    expect(resolvePluginHooks(plugins, "battle-start")).toEqual([]);
  });
});

describe("pluginConfigurationAssignment", () => {
  // The key is also the name of a property that plain objects inherit, so a setting the player
  // never chose must not seem to have a value.
  const field = (type: string, defaultValue: unknown, more: object = {}) => ({
    type,
    key: "constructor",
    label: "L",
    [type === "boolean" ? "switchId" : "variableId"]: "target",
    defaultValue,
    ...more,
  });
  // The default lies below the minimum, so the "text" case shows that defaults are clamped too: -3
  // becomes 0.
  const bounded = field("number", -3, { minimum: 0, maximum: 10 });
  const choice = field("choice", "a", { choices: [{ value: "b", label: "B" }] });

  it.each([
    [bounded, 15, 10],
    [bounded, "text", 0],
    [field("number", 1, { minimum: 5, maximum: 2 }), 3, 2],
    [choice, "b", "b"],
    [choice, "c", "a"],
    [field("text", "t"), "typed", "typed"],
    [field("text", "t"), undefined, "t"],
  ])("sets a variable to a valid value (%#)", (configurationField, chosen, expected) => {
    const configuration = Object.fromEntries(chosen === undefined ? [] : [["constructor", chosen]]);
    const installed = plugin("one", { configuration: [configurationField] }, { configuration });
    expect(pluginConfigurationAssignment([installed])).toEqual({
      switches: {},
      variables: { target: expected },
    });
  });

  it("lets later plugins override earlier ones and skips plugins that can't run", () => {
    const setting = (value: boolean) => ({ configuration: [field("boolean", value)] });
    // The incompatible plugin comes last with `false`, so the result would be `false` if it
    // weren't skipped.
    const plugins = [
      plugin("early", setting(false)),
      plugin("late", setting(true)),
      plugin("too-new", { ...setting(false), ...tooNew }),
    ];
    expect(pluginConfigurationAssignment(plugins).switches).toEqual({ target: true });
  });
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import {
  EMPTY_PLUGIN_CONTRIBUTIONS,
  type PluginManifest,
  PluginManifestSchema,
} from "@halvane/shared/model/plugins";
import { beforeEach, expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import {
  addPlugin,
  configuredValue,
  configurePlugin,
  movePlugin,
  recordCollision,
  removePluginRecords,
} from "./plugin-edits";

const store = useEditorStore.getState;
const bundle = () => store().openedProject!.bundle;

const manifest = (id: string, rest: Partial<PluginManifest> = {}) =>
  PluginManifestSchema.parse({
    id,
    name: id,
    version: "1.0.0",
    engine: { minimumVersion: "0.1.0" },
    permissions: [],
    ...rest,
  });

beforeEach(() => {
  const project = { ...createSmallProject(), plugins: [] };
  store().loadProject({ rootPath: "/willow", bundle: project, recoveryAvailable: false });
});

it("adds and removes a plugin with its records, each in one step", () => {
  const before = bundle();
  const rain = manifest("studio.rain", {
    contributes: { commonEventIds: [], switchIds: ["rain-on"], variableIds: [] },
  });
  const switches = [{ id: "rain-on", name: "Rain", description: "", defaultValue: false }];
  addPlugin(rain, { ...EMPTY_PLUGIN_CONTRIBUTIONS, switches });
  const renamed = recordCollision(bundle(), { ...rain, id: "studio.drizzle" });
  expect(renamed).toContain("claims 1 record(s) this project already has (rain-on)");
  expect(renamed).toContain("To replace studio.rain, remove it first.");
  store().undo();
  expect(bundle()).toBe(before);
  store().redo();
  removePluginRecords(rain);
  expect(bundle()).toEqual(before);
  store().undo();
  expect(recordCollision(bundle(), rain)).toBeDefined();
});

it("counts all id collisions, even with records of a different kind, and names three of them", () => {
  const ids = bundle().commonEvents.map(({ id }) => id);
  const taken = [...ids, ...bundle().database.variables.map(({ id }) => id)].slice(0, 4);
  const greedy = manifest("studio.greedy", {
    contributes: { commonEventIds: [], switchIds: taken, variableIds: [] },
  });
  expect(recordCollision(bundle(), greedy)).toContain(
    `claims ${taken.length} record(s) this project already has (${taken.slice(0, 3).join(", ")})`,
  );
});

it("stores the settings of a plugin and the order of the plugins", () => {
  const key = "constructor";
  const field = {
    type: "number",
    key,
    label: "Drops",
    description: "",
    variableId: "drops",
    defaultValue: 5,
  } as const;
  addPlugin(manifest("studio.rain", { configuration: [field] }), EMPTY_PLUGIN_CONTRIBUTIONS);
  addPlugin(manifest("studio.snow"), EMPTY_PLUGIN_CONTRIBUTIONS);
  expect(configuredValue(bundle().plugins[0]!, field)).toBe(5);
  configurePlugin("studio.rain", key, 9);
  expect(configuredValue(bundle().plugins[0]!, field)).toBe(9);
  movePlugin(0, 1);
  expect(bundle().plugins.map((plugin) => plugin.manifest.id)).toEqual(["studio.snow", "studio.rain"]);
});

import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type {
  InstalledPlugin,
  PluginConfigurationField,
  PluginConfigurationValue,
  PluginContributions,
  PluginManifest,
} from "@halvane/shared/model/plugins";
import { useEditorStore } from "../../store/editor-store";

const store = useEditorStore.getState;

const claimedIds = ({ contributes }: PluginManifest) => [
  ...contributes.commonEventIds,
  ...contributes.switchIds,
  ...contributes.variableIds,
];

/**
 * Returns an error message if the plugin's records have the ids of existing ones. Otherwise, removing the plugin later
 * would delete the author's records.
 */
export function recordCollision(bundle: ProjectBundle, manifest: PluginManifest): string | undefined {
  const { commonEvents, database, plugins } = bundle;
  const taken = new Set([...commonEvents, ...database.switches, ...database.variables].map(({ id }) => id));
  const collisions = claimedIds(manifest).filter((id) => taken.has(id));
  if (collisions.length === 0) return;
  const named = collisions.slice(0, 3).join(", ");
  const owner = plugins.find((plugin) => claimedIds(plugin.manifest).includes(collisions[0]!));
  const advice = owner
    ? `To replace ${owner.manifest.name}, remove it first. To have both, change these ids in the plugin’s files.`
    : "Change these ids in the plugin’s files.";
  return `${manifest.name} claims ${collisions.length} record(s) this project already has (${named}). Installing it would let removing it delete them. ${advice}`;
}

export function addPlugin(manifest: PluginManifest, contributions: PluginContributions): void {
  store().mutateBundle(`Install plugin ${manifest.name}`, ({ plugins, commonEvents, database }) => {
    plugins.push({ manifest, enabled: true, configuration: {} });
    commonEvents.push(...contributions.commonEvents);
    database.switches.push(...contributions.switches);
    database.variables.push(...contributions.variables);
  });
}

/** Removes a plugin with all its records, even those that the author has changed. */
export function removePluginRecords({ id, name, contributes }: PluginManifest): void {
  const without = <Record extends { id: string }>(records: Record[], ids: readonly string[]) =>
    records.filter((record) => !ids.includes(record.id));
  store().mutateBundle(`Remove plugin ${name}`, (bundle) => {
    bundle.plugins = bundle.plugins.filter(({ manifest }) => manifest.id !== id);
    bundle.commonEvents = without(bundle.commonEvents, contributes.commonEventIds);
    bundle.database.switches = without(bundle.database.switches, contributes.switchIds);
    bundle.database.variables = without(bundle.database.variables, contributes.variableIds);
  });
}

export function movePlugin(index: number, places: number): void {
  store().mutateBundle("Reorder plugins", ({ plugins }) => {
    plugins.splice(index + places, 0, ...plugins.splice(index, 1));
  });
}

function editPlugin(label: string, pluginId: string, change: (plugin: InstalledPlugin) => void): void {
  store().mutateBundle(label, ({ plugins }) => {
    for (const plugin of plugins) if (plugin.manifest.id === pluginId) change(plugin);
  });
}

export function enablePlugin({ id, name }: PluginManifest, enabled: boolean): void {
  editPlugin(`${enabled ? "Enable" : "Disable"} ${name}`, id, (plugin) => {
    plugin.enabled = enabled;
  });
}

export function configurePlugin(pluginId: string, key: string, value: PluginConfigurationValue): void {
  editPlugin("Change plugin setting", pluginId, (plugin) => {
    plugin.configuration = { ...plugin.configuration, [key]: value };
  });
}

/** The stored value, or the field's default if there is none of the right type. */
export function configuredValue(
  { configuration }: InstalledPlugin,
  field: PluginConfigurationField,
): PluginConfigurationValue {
  const stored = Object.hasOwn(configuration, field.key) ? configuration[field.key] : undefined;
  return stored !== undefined && typeof stored === typeof field.defaultValue ? stored : field.defaultValue;
}

/*
 * Turns the list of installed plugins into what the game needs from them: the common events bound
 * to a hook, and the starting values of switches and variables. Both exported functions first drop
 * plugins that are disabled or don't fit the engine version, then walk the rest in list order.
 * That order decides which event comes first and which setting wins.
 */
import { ENGINE_VERSION } from "../model/engine";
import { ownValue } from "../model/own-value";
import {
  type InstalledPlugin,
  type PluginConfigurationField,
  type PluginConfigurationValue,
  type PluginHookName,
  permissionForHook,
} from "../model/plugins";
import { pluginCompatibility } from "./plugin-files";

export interface ResolvedPluginHook {
  pluginId: string;
  pluginName: string;
  commonEventId: string;
}

/**
 * Keeps the list's order, which both callers rely on.
 */
function activePlugins(plugins: readonly InstalledPlugin[], engineVersion: string): InstalledPlugin[] {
  return plugins.filter(
    ({ enabled, manifest }) => enabled && pluginCompatibility(manifest, engineVersion).kind === "compatible",
  );
}

/** Returns the common events that plugins bind to a hook, in the order in which the plugins load. */
export function resolvePluginHooks(
  plugins: readonly InstalledPlugin[],
  hook: PluginHookName,
  engineVersion: string = ENGINE_VERSION,
): ResolvedPluginHook[] {
  // The permission is checked again here, so a plugin without it contributes no bindings even if
  // its manifest lists some.
  return activePlugins(plugins, engineVersion)
    .filter(({ manifest }) => manifest.permissions.includes(permissionForHook(hook)))
    .flatMap(({ manifest }) =>
      manifest.hooks
        .filter((binding) => binding.hook === hook)
        .map(({ commonEventId }) => ({
          pluginId: manifest.id,
          pluginName: manifest.name,
          commonEventId,
        })),
    );
}

function variableValue(
  field: Exclude<PluginConfigurationField, { type: "boolean" }>,
  chosen: PluginConfigurationValue | undefined,
): number | string {
  switch (field.type) {
    case "number": {
      const value = typeof chosen === "number" ? chosen : field.defaultValue;
      // The default is clamped as well. If the minimum exceeds the maximum, the maximum wins: 3
      // with a minimum of 5 and a maximum of 2 becomes 5, then 2.
      return Math.min(Math.max(value, field.minimum ?? -Infinity), field.maximum ?? Infinity);
    }
    case "choice":
      // A stored choice that the plugin no longer offers falls back to the default, which isn't
      // checked against the choices.
      return typeof chosen === "string" && field.choices.some(({ value }) => value === chosen)
        ? chosen
        : field.defaultValue;
    case "text":
      return typeof chosen === "string" ? chosen : field.defaultValue;
  }
}

interface PluginConfigurationAssignment {
  switches: Record<string, boolean>;
  variables: Record<string, number | string>;
}

/**
 * Returns the switches and variables that plugin settings set when a game starts. Later plugins override earlier
 * ones.
 */
export function pluginConfigurationAssignment(
  plugins: readonly InstalledPlugin[],
  engineVersion: string = ENGINE_VERSION,
): PluginConfigurationAssignment {
  const assignment: PluginConfigurationAssignment = { switches: {}, variables: {} };
  for (const { manifest, configuration } of activePlugins(plugins, engineVersion)) {
    for (const field of manifest.configuration) {
      const chosen = ownValue(configuration, field.key);
      if (field.type === "boolean") {
        // A stored value of the wrong type counts as not chosen. Assigning by target id lets a
        // later plugin replace an earlier value.
        assignment.switches[field.switchId] = typeof chosen === "boolean" ? chosen : field.defaultValue;
      } else {
        assignment.variables[field.variableId] = variableValue(field, chosen);
      }
    }
  }
  return assignment;
}

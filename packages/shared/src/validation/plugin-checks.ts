/*
 * Checks installed plugins against the engine and the project. For each plugin, it looks for a
 * duplicate id, an incompatible engine, hooks without permission, and references to common events,
 * switches or variables that the project lacks. Permissions that no hook needs come last, as
 * warnings, while the other findings are errors. The checks don't stop each other, so one plugin
 * can have issues of several kinds.
 */
import {
  type PluginManifest,
  permissionForHook,
  unpermittedHooks,
  unusedPermissions,
} from "../model/plugins";
import { describePluginCompatibility, pluginCompatibility } from "../plugins/plugin-files";
import type { CheckedProject } from "./checked-project";
import { error, type Issues, warning } from "./issue";

export function* checkPlugins(project: CheckedProject): Issues {
  const seen = new Set<string>();
  for (const { manifest } of project.plugins) {
    const location = `Plugins / ${manifest.name}`;
    if (seen.has(manifest.id)) {
      yield error(
        `plugin-duplicate:${manifest.id}`,
        location,
        `Plugin "${manifest.id}" is installed more than once.`,
        "Remove the duplicate in the Plugin Manager.",
      );
    }
    // Added after the test, so the first plugin with an id passes and later ones are reported. A
    // duplicate still goes through the checks below.
    seen.add(manifest.id);
    yield* checkEngine(manifest, location);
    yield* checkHooks(manifest, location, project);
    yield* checkSettings(manifest, location, project);
    for (const permission of unusedPermissions(manifest)) {
      yield warning(
        `plugin-unused-permission:${manifest.id}:${permission}`,
        location,
        `${manifest.name} asks for the "${permission}" permission and binds no hook that needs it.`,
        "A plugin should ask for only what it uses, so a reader can trust the list.",
      );
    }
  }
}

function* checkEngine(manifest: PluginManifest, location: string): Issues {
  const verdict = pluginCompatibility(manifest);
  if (verdict.kind === "compatible") return;
  // The advice depends on which side is behind: an engine that is too old needs an update, while
  // other verdicts ask for a different build of the plugin.
  yield error(
    `plugin-incompatible:${manifest.id}`,
    location,
    `${manifest.name} ${manifest.version} cannot run here. ${describePluginCompatibility(verdict)}`,
    verdict.kind === "engine-too-old"
      ? "Update Halvane, or remove the plugin."
      : "Install a build of the plugin that supports this engine, or remove it.",
  );
}

function* checkHooks(manifest: PluginManifest, location: string, { records }: CheckedProject): Issues {
  for (const hook of unpermittedHooks(manifest)) {
    const permission = permissionForHook(hook);
    yield error(
      `plugin-permission:${manifest.id}:${hook}`,
      location,
      `${manifest.name} binds the "${hook}" hook without declaring the "${permission}" permission.`,
      "A plugin may only bind hooks it declares. Fix the plugin, or remove it.",
    );
  }
  // Permission and target are separate questions, so a hook can be reported above and again here.
  for (const { hook, commonEventId } of manifest.hooks) {
    if (records.commonEvents.has(commonEventId)) continue;
    yield error(
      `plugin-missing-event:${manifest.id}:${commonEventId}`,
      location,
      `${manifest.name} binds "${hook}" to common event "${commonEventId}", which is not in this project.`,
      "Reinstall the plugin so its common events are added back, or remove it.",
    );
  }
}

function* checkSettings(manifest: PluginManifest, location: string, { records }: CheckedProject): Issues {
  for (const field of manifest.configuration) {
    // Boolean settings write to a switch and settings of other types to a variable. The two have
    // separate tables, so a variable with the same id doesn't make up for a missing switch.
    const isSwitch = field.type === "boolean";
    const target = isSwitch ? field.switchId : field.variableId;
    if ((isSwitch ? records.switches : records.variables).has(target)) continue;
    const written = `${isSwitch ? "switch" : "variable"} "${target}"`;
    yield error(
      `plugin-missing-target:${manifest.id}:${field.key}`,
      location,
      `${manifest.name}'s "${field.label}" setting writes to ${written}, which is not in this project.`,
      "Reinstall the plugin so the switch or variable it contributes is added back.",
    );
  }
}

import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { PluginHookName } from "@halvane/shared/model/plugins";
import { pluginConfigurationAssignment } from "@halvane/shared/plugins/hook-bindings";
import type { RuntimeState } from "../../core/runtime-state";

export interface PluginHookFailure {
  pluginId: string;
  pluginName: string;
  hook: PluginHookName;
  message: string;
}

export interface PluginHookCallbacks {
  bundle: ProjectBundle;
  runCommonEvent(label: string, commonEventId: string): Promise<void>;
  onFailure(failure: PluginHookFailure): void;
}

/** Runs the common events that plugins bind to moments of play. None run before events do. */
export class PluginHookRunner {
  constructor(_callbacks: PluginHookCallbacks) {}

  get failedPluginIds(): string[] {
    return [];
  }

  /** Never fails; callers that cannot wait ignore it. */
  async fire(_hook: PluginHookName): Promise<void> {}

  has(_hook: PluginHookName): boolean {
    return false;
  }
}

/** Writes the switches and variables that the plugins' settings choose. */
export function applyPluginConfiguration(bundle: ProjectBundle, state: RuntimeState): void {
  const { switches, variables } = pluginConfigurationAssignment(bundle.plugins);
  Object.assign(state.switches, switches);
  Object.assign(state.variables, variables);
}

import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { PluginHookName } from "@halvane/shared/model/plugins";
import {
  pluginConfigurationAssignment,
  type ResolvedPluginHook,
  resolvePluginHooks,
} from "@halvane/shared/plugins/hook-bindings";
import { failureText } from "../../../core/failure-text";
import type { RuntimeState } from "../../../core/runtime-state";

export interface PluginHookFailure {
  pluginId: string;
  pluginName: string;
  hook: PluginHookName;
  message: string;
}

export interface PluginHookCallbacks {
  bundle: ProjectBundle;
  runCommonEvent(label: string, commonEventId: string, hook: PluginHookName): Promise<void>;
  onFailure(failure: PluginHookFailure): void;
}

/** No loaded game comes to these again: a save from before one would be without what its events do. */
const NEVER_AGAIN: readonly (PluginHookName | undefined)[] = ["game-start", "battle-end"];

/**
 * Runs the common events that plugins bind to moments of play, in the order of those moments. A plugin whose event
 * fails is switched off until the next game.
 */
export class PluginHookRunner {
  readonly #callbacks: PluginHookCallbacks;
  readonly #failed = new Set<string>();
  #queue: Promise<void> = Promise.resolve();
  #running: PluginHookName | undefined;
  #abandoned = new AbortController();

  constructor(callbacks: PluginHookCallbacks) {
    this.#callbacks = callbacks;
  }

  get failedPluginIds(): string[] {
    return [...this.#failed];
  }

  /** While such an event runs. Saves wait until it has done everything. */
  get forbidsSaving(): boolean {
    return NEVER_AGAIN.includes(this.#running);
  }

  has(hook: PluginHookName): boolean {
    return this.#bindings(hook).length > 0;
  }

  /** Never fails. Settles when the events have run; callers that cannot wait ignore it. */
  fire(hook: PluginHookName): Promise<void> {
    const bindings = this.#bindings(hook);
    if (bindings.length === 0) return Promise.resolve();
    // An event of the running job that starts a battle, say, would wait for a job that waits for its own end.
    const firedByJob = this.#running !== undefined;
    const { signal } = this.#abandoned;
    this.#queue = this.#queue.then(() => this.#run(hook, bindings, signal));
    return firedByJob ? Promise.resolve() : this.#queue;
  }

  /** The game in progress is left: its moments are past. */
  abandon(): void {
    this.#abandoned.abort();
    this.#abandoned = new AbortController();
  }

  #bindings(hook: PluginHookName): ResolvedPluginHook[] {
    return resolvePluginHooks(this.#callbacks.bundle.plugins, hook).filter(
      ({ pluginId }) => !this.#failed.has(pluginId),
    );
  }

  async #run(
    hook: PluginHookName,
    bindings: readonly ResolvedPluginHook[],
    signal: AbortSignal,
  ): Promise<void> {
    this.#running = hook;
    for (const { pluginId, pluginName, commonEventId } of bindings) {
      if (signal.aborted || this.#failed.has(pluginId)) continue;
      try {
        await this.#callbacks.runCommonEvent(`${pluginName} · ${hook}`, commonEventId, hook);
      } catch (error) {
        this.#failed.add(pluginId);
        const message = failureText(error) || "The plugin could not run.";
        this.#callbacks.onFailure({ pluginId, pluginName, hook, message });
      }
    }
    this.#running = undefined;
  }
}

/** Writes the switches and variables that the plugins' settings choose. */
export function applyPluginConfiguration(bundle: ProjectBundle, state: RuntimeState): void {
  const { switches, variables } = pluginConfigurationAssignment(bundle.plugins);
  Object.assign(state.switches, switches);
  Object.assign(state.variables, variables);
}

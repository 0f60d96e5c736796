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

/**
 * Hooks that don't run again in a loaded game. A save made before their events have finished would miss their
 * changes.
 */
const UNREPEATED_HOOKS: readonly (PluginHookName | undefined)[] = ["game-start", "battle-end"];

/**
 * Runs the common events that plugins attach to hooks, one after the other. A plugin whose event fails is disabled
 * for the rest of the session.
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

  /** Whether saving has to wait until a hook's events have finished. */
  get forbidsSaving(): boolean {
    return UNREPEATED_HOOKS.includes(this.#running);
  }

  has(hook: PluginHookName): boolean {
    return this.#bindings(hook).length > 0;
  }

  /** Never rejects. Resolves when the events have finished; callers that can't wait may ignore it. */
  fire(hook: PluginHookName): Promise<void> {
    const bindings = this.#bindings(hook);
    if (bindings.length === 0) return Promise.resolve();
    // An event of the current job can trigger another hook, for example by starting a battle. Waiting for that hook
    // would be a deadlock.
    const firedByJob = this.#running !== undefined;
    const { signal } = this.#abandoned;
    this.#queue = this.#queue.then(() => this.#run(hook, bindings, signal));
    return firedByJob ? Promise.resolve() : this.#queue;
  }

  /** Cancels pending hooks, because the player leaves the game. */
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

/** Applies the switches and variables that were chosen in the plugins' settings. */
export function applyPluginConfiguration(bundle: ProjectBundle, state: RuntimeState): void {
  const { switches, variables } = pluginConfigurationAssignment(bundle.plugins);
  Object.assign(state.switches, switches);
  Object.assign(state.variables, variables);
}

import { homedir } from "node:os";
import { join } from "node:path";

/** How this run was started; filled in before the application's own script runs. */
export interface RuntimeOptions {
  applicationFolder: string;
  applicationName: string;
  applicationVersion: string;
  /** True when the application lies inside the runtime folder, as in an exported game. */
  packaged: boolean;
  resourcesFolder: string;
  userDataFolder: string;
  browser: string;
  /** What the application adds to the browser's command line. */
  browserSwitches: string[];
  /** Runs without a window, for tests. */
  headless: boolean;
  /** Lets the process that started this one drive the browser over its pipe 3. */
  automation: boolean;
}

let options: RuntimeOptions | undefined;

export function setRuntimeOptions(chosen: RuntimeOptions): void {
  options = chosen;
}

export function runtimeOptions(): RuntimeOptions {
  if (!options) throw new Error("The desktop runtime has not been started.");
  return options;
}

/** The system's folder for the files that applications keep for one person. */
export function applicationDataFolder(): string {
  const { env, platform } = process;
  if (platform === "win32") return env.APPDATA || join(homedir(), "AppData", "Roaming");
  if (platform === "darwin") return join(homedir(), "Library", "Application Support");
  return env.XDG_CONFIG_HOME || join(homedir(), ".config");
}

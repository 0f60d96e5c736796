import { homedir } from "node:os";
import { join } from "node:path";

/** The options of this run. They are set before the application's script runs. */
export interface RuntimeOptions {
  applicationFolder: string;
  applicationName: string;
  applicationVersion: string;
  /** Whether the application is inside the runtime folder, as in an exported game. */
  packaged: boolean;
  resourcesFolder: string;
  userDataFolder: string;
  browser: string;
  /** Switches that the application adds to the browser's command line. */
  browserSwitches: string[];
  headless: boolean;
  /** Lets the parent process control the browser through pipe 3. */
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

/** The system's folder for the user's application data. */
export function applicationDataFolder(): string {
  const { env, platform } = process;
  if (platform === "win32") return env.APPDATA || join(homedir(), "AppData", "Roaming");
  if (platform === "darwin") return join(homedir(), "Library", "Application Support");
  return env.XDG_CONFIG_HOME || join(homedir(), ".config");
}

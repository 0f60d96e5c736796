import { existsSync, readFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { findBrowser, NO_BROWSER } from "./browser/find-browser";
import { applicationDataFolder, type RuntimeOptions } from "./runtime-options";
import { StartFailure } from "./start-failure";

interface ApplicationDescription {
  name?: string;
  productName?: string;
  version?: string;
  main?: string;
}

export interface StartPlan {
  options: RuntimeOptions;
  mainScript: string;
}

function readDescription(folder: string): ApplicationDescription {
  try {
    return JSON.parse(readFileSync(join(folder, "package.json"), "utf8"));
  } catch {
    throw new StartFailure(`${folder} has no application: its package.json can't be read.`);
  }
}

/**
 * Parses `[application folder] [--user-data-dir=FOLDER] [--headless] [--automation]`. Without a folder, the
 * application in `resources/app` of the runtime folder is started.
 */
export function planStart(args: string[], runtimeFolder: string): StartPlan {
  const named = args.find((argument) => !argument.startsWith("--"));
  const resourcesFolder = join(runtimeFolder, "resources");
  const applicationFolder = named === undefined ? join(resourcesFolder, "app") : resolve(named);
  const description = readDescription(applicationFolder);
  const mainScript = resolve(applicationFolder, description.main ?? "index.js");
  if (!existsSync(mainScript)) {
    throw new StartFailure(`The application's script ${mainScript} is missing. Build the application again.`);
  }
  const browser = findBrowser();
  if (!browser) throw new StartFailure(NO_BROWSER);
  const applicationName = description.productName ?? description.name ?? "Application";
  const dataFolder = args.find((argument) => argument.startsWith("--user-data-dir="));
  const userDataFolder = dataFolder
    ? resolve(dataFolder.slice("--user-data-dir=".length))
    : join(applicationDataFolder(), applicationName);
  return {
    mainScript,
    options: {
      applicationFolder,
      applicationName,
      applicationVersion: description.version ?? "0.0.0",
      packaged: named === undefined,
      resourcesFolder,
      userDataFolder,
      browser,
      browserSwitches: [],
      headless: args.includes("--headless"),
      automation: args.includes("--automation"),
    },
  };
}

import * as nodeModule from "node:module";
import { dirname } from "node:path";
import { pathToFileURL } from "node:url";
import { app } from "./api/application";
import { planStart } from "./command-line";
import { resolve } from "./module-hook";
import { setRuntimeOptions } from "./runtime-options";
import { endWithMessage, StartFailure } from "./start-failure";
import { type ActivationAnswer, lockUserDataFolder } from "./user-data-lock";

function activate(): ActivationAnswer {
  if (app.isEnding) return "ending";
  return app.sharesWindow && app.emit("second-instance") ? "activated" : "busy";
}

type RegisterHooks = (hooks: { resolve: typeof resolve }) => void;

let signals = 0;

/** On the first signal, the page can ask about unsaved work. A second signal ends the application immediately. */
function endOnSignal(): void {
  signals += 1;
  if (signals > 1) app.exit(1);
  void app.quit();
}

/** Reports an unhandled rejection without ending the application, like Electron. */
function reportUnhandledRejection(reason: unknown): void {
  console.error("Unhandled rejection:", reason);
}

/**
 * Uses `registerHooks`, or else the older `register`: Node 20 only has `register`, and newer versions warn about it.
 */
function redirectElectronImports(): void {
  if ("registerHooks" in nodeModule) (nodeModule.registerHooks as RegisterHooks)({ resolve });
  else nodeModule.register("./module-hook.js", import.meta.url);
}

async function start(): Promise<void> {
  const { options, mainScript } = planStart(process.argv.slice(2), dirname(import.meta.dirname));
  setRuntimeOptions(options);
  Object.defineProperty(process, "resourcesPath", { value: options.resourcesFolder });
  process.title = options.applicationName;
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) process.on(signal, endOnSignal);
  process.on("unhandledRejection", reportUnhandledRejection);
  redirectElectronImports();
  await import(pathToFileURL(mainScript).href);
  // The application's script can change the folder, so the folder is locked only now.
  if ((await lockUserDataFolder(options.userDataFolder, activate)) === "activated") return app.exit();
  app.start();
}

start().catch((error) => {
  if (!(error instanceof StartFailure)) console.error(error);
  endWithMessage(error.message);
});

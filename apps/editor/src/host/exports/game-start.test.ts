import { spawnSync } from "node:child_process";
import path from "node:path";
import { pathToFileURL } from "node:url";
import { expect, it } from "vitest";

const SHELL = pathToFileURL(path.join(import.meta.dirname, "../../../resources/game-shell/main.mjs")).href;
const script = (text: string) => `data:text/javascript,${encodeURIComponent(text)}`;

const ELECTRON = script(`
  export const app = { whenReady: async () => {}, exit: process.exit };
  export const dialog = { showErrorBox: (title, message) => console.log(title, message) };
  export const [BrowserWindow, ipcMain, Menu] = [];
`);
const RESOLVE = script(`
  export const resolve = (name, context, next) =>
    name === "electron" ? { url: ${JSON.stringify(ELECTRON)}, shortCircuit: true } : next(name, context);
`);
/** As Electron starts an application: it goes on when the script fails. */
const START = `
  import { register } from "node:module";
  register(${JSON.stringify(RESOLVE)});
  setInterval(() => {}, 1000);
  import(${JSON.stringify(SHELL)}).catch((error) => process.emit("uncaughtException", error));
`;

it("a game that lacks some of its files says so and ends", () => {
  const { stdout, status } = spawnSync(process.execPath, ["--input-type=module", "--eval", START], {
    encoding: "utf8",
    timeout: 60_000,
  });
  expect(stdout).toMatch(/^The game can't start .*shell-config\.json/);
  expect(status).toBe(1);
});

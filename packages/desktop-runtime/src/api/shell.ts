import { dirname } from "node:path";
import { pathToFileURL } from "node:url";
import { runProgram } from "./run-program";

async function revealOnLinux(path: string): Promise<void> {
  const { code } = await runProgram("dbus-send", [
    "--session",
    "--print-reply",
    "--dest=org.freedesktop.FileManager1",
    "/org/freedesktop/FileManager1",
    "org.freedesktop.FileManager1.ShowItems",
    // Commas are escaped, because they separate addresses.
    `array:string:${pathToFileURL(path).href.replaceAll(",", "%2C")}`,
    "string:",
  ]).catch(() => ({ code: 1 }));
  if (code !== 0) await runProgram("xdg-open", [dirname(path)]);
}

async function reveal(path: string): Promise<void> {
  if (process.platform === "darwin") await runProgram("open", ["-R", path]);
  else if (process.platform === "win32") {
    // Windows allows no quotes in file names. In a path from a stranger's project, one would add arguments.
    if (path.includes('"')) throw new Error("The path contains a quote.");
    await runProgram("explorer.exe", [`/select,"${path}"`]);
  } else await revealOnLinux(path);
}

export const shell = {
  showItemInFolder(path: string): void {
    reveal(path).catch(() => {
      process.stderr.write(`No file manager could be opened for ${path}.\n`);
    });
  },
};

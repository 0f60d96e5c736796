import { execFile } from "node:child_process";
import { promisify } from "node:util";

/**
 * Signs a macOS application again. Building the game breaks the original signature, and macOS then reports the
 * application as damaged. Signing only works on a Mac. Returns a warning on failure: players can still start the game
 * with the help of the README.
 */
export async function signMacApplication(application: string): Promise<string[]> {
  if (process.platform !== "darwin") return [];
  const run = promisify(execFile);
  try {
    // iCloud adds attributes to files, and an application with these can't be signed.
    await run("xattr", ["-cr", application]);
    await run("codesign", ["--force", "--deep", "--sign", "-", application]);
    return [];
  } catch (error) {
    const reason = String((error as { stderr?: string }).stderr || error).trim();
    // Every Mac has `codesign`, but it needs Apple's developer tools.
    const remedy = reason.includes("codesign_allocate")
      ? "Run xcode-select --install in Terminal, confirm the installation, then build the game again."
      : `README.txt tells players how to start it anyway. ${reason}`;
    return [`The game could not be signed, so macOS may call it damaged. ${remedy}`];
  }
}

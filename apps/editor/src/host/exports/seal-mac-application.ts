import { execFile } from "node:child_process";
import { promisify } from "node:util";

/**
 * Changes break the seal of an application, and macOS calls it damaged then. Only a Mac can seal it anew. Answers a
 * warning when that fails: the game still starts for whoever follows its README.
 */
export async function sealMacApplication(application: string): Promise<string[]> {
  if (process.platform !== "darwin") return [];
  const run = promisify(execFile);
  try {
    // Folders in iCloud get notes of their own, which nothing that is sealed may have.
    await run("xattr", ["-cr", application]);
    await run("codesign", ["--force", "--deep", "--sign", "-", application]);
    return [];
  } catch (error) {
    const reason = String((error as { stderr?: string }).stderr || error).trim();
    // It lies on every Mac, but only asks for Apple's tools as long as these aren't installed.
    const remedy = reason.includes("codesign_allocate")
      ? "Type xcode-select --install in the program Terminal and install what it offers, then build the game again."
      : `README.txt says what helps. ${reason}`;
    return [`The game could not be sealed, so macOS may call it damaged. ${remedy}`];
  }
}

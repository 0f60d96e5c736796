import { findSandboxHelper, refusesSandbox } from "@halvane/desktop-runtime/browser/sandbox";

/**
 * Tells users how to enable the window's sandbox if it's missing. The sandbox protects them from harmful pictures in
 * other people's projects.
 */
export function warnAboutMissingSandbox(program: string): void {
  if (process.getuid?.() === 0 || !refusesSandbox(program)) return;
  const helper = findSandboxHelper(program);
  const remedy = helper
    ? `sudo chown root "${helper}" && sudo chmod 4755 "${helper}"`
    : "sudo apt install chromium-sandbox";
  console.log(
    `The window runs without its sandbox, which protects you from harmful projects. To enable it for the next start, run:\n  ${remedy}`,
  );
}

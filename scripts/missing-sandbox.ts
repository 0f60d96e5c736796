import { findSandboxHelper, refusesSandbox } from "@halvane/desktop-runtime/browser/sandbox";

/** The editor shows the pictures of strangers' projects, so its user learns how to have the window's sandbox back. */
export function tellOfMissingSandbox(program: string): void {
  if (process.getuid?.() === 0 || !refusesSandbox(program)) return;
  const helper = findSandboxHelper(program);
  const remedy = helper
    ? `sudo chown root "${helper}" && sudo chmod 4755 "${helper}"`
    : "sudo apt install chromium-sandbox";
  console.log(
    `The window runs without its sandbox, which protects you from harmful projects. To have it from the next start on, run:\n  ${remedy}`,
  );
}

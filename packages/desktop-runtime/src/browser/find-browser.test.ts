import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, expect, test, vi } from "vitest";
import { findBrowser } from "./find-browser";

afterEach(() => vi.unstubAllEnvs());

test.runIf(process.platform === "linux")(
  "uses Ubuntu's Chromium, a snap, only if there is no other browser",
  () => {
    const folder = mkdtempSync(join(tmpdir(), "programs-"));
    const program = (name: string, text: string) => writeFileSync(join(folder, name), text, { mode: 0o755 });
    vi.stubEnv("HALVANE_BROWSER", "");
    vi.stubEnv("PATH", folder);
    expect(findBrowser()).toBeUndefined();

    mkdirSync(join(folder, "bin"));
    program("bin/snap", "");
    symlinkSync(join(folder, "bin/snap"), join(folder, "chromium"));
    expect(findBrowser()).toBe(join(folder, "chromium"));
    program("microsoft-edge", "");
    expect(findBrowser()).toBe(join(folder, "microsoft-edge"));

    rmSync(join(folder, "chromium"));
    program("chromium-browser", '#!/bin/sh\nexec /snap/bin/chromium "$@"\n');
    expect(findBrowser()).toBe(join(folder, "microsoft-edge"));
  },
);

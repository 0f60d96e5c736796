import type { UncheckedHandlers } from "./arguments";
import { chooseFolder } from "./choose-paths";

export function exportHandlers() {
  const unavailable = async (): Promise<never> => {
    throw new Error("Building games is not available in this version of the editor yet.");
  };
  return {
    exportWeb: unavailable,
    exportDesktop: unavailable,
    getDesktopExportSupport: unavailable,
    chooseDesktopRuntime: () =>
      chooseFolder("HALVANE_E2E_SHELL_DIR", { title: "Choose an unpacked desktop runtime folder" }),
  } satisfies Partial<UncheckedHandlers>;
}

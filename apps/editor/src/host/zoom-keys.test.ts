import { EventEmitter } from "node:events";
import type { Input, WebContents } from "electron";
import { afterEach, expect, it, vi } from "vitest";
import { handleZoomKeys } from "./zoom-keys";

class Page extends EventEmitter {
  level = 0;
  getZoomLevel = () => this.level;
  setZoomLevel = (level: number) => {
    this.level = level;
  };

  /** Returns whether the key was hidden from the page and the menu. */
  press(input: Partial<Input>): boolean {
    const preventDefault = vi.fn();
    this.emit("before-input-event", { preventDefault }, { type: "keyDown", ...input });
    return preventDefault.mock.calls.length > 0;
  }
}

function openPage(platform: NodeJS.Platform): Page {
  vi.spyOn(process, "platform", "get").mockReturnValue(platform);
  const page = new Page();
  handleZoomKeys(page as unknown as WebContents);
  return page;
}

afterEach(() => vi.restoreAllMocks());

it.each<[string, Partial<Input>, number | undefined]>([
  ["American =", { key: "=", code: "Equal" }, 1.5],
  ["American + with Shift", { key: "+", code: "Equal", shift: true }, 1.5],
  ["German +", { key: "+", code: "BracketRight" }, 1.5],
  ["numeric pad's +", { key: "+", code: "NumpadAdd" }, 1.5],
  ["minus", { key: "-", code: "Minus" }, 0.5],
  ["numeric pad's 0", { key: "0", code: "Numpad0" }, 0],
  ["French 0 without Shift", { key: "à", code: "Digit0" }, 0],
  ["German = with Shift, on the key of the 0", { key: "=", code: "Digit0", shift: true }, undefined],
  ["French _, on the key of the 8", { key: "_", code: "Digit8" }, undefined],
  ["a letter", { key: "k", code: "KeyK" }, undefined],
  ["AltGr, which types a symbol", { key: "-", code: "Minus", alt: true }, undefined],
])("recognizes the zoom shortcuts: Ctrl with %s", (_name, input, level) => {
  const page = openPage("linux");
  page.level = 1;
  expect(page.press({ ...input, control: true })).toBe(level !== undefined);
  expect(page.level).toBe(level ?? 1);
});

it("zooms with Command on a Mac and with the wheel, up to a limit", () => {
  const page = openPage("darwin");
  page.press({ key: "+", control: true });
  expect(page.level).toBe(0);
  page.press({ key: "+", meta: true });
  page.emit("zoom-changed", {}, "in");
  expect(page.level).toBe(1);
  for (let press = 0; press < 40; press += 1) page.press({ key: "+", meta: true });
  page.press({ key: "-", meta: true });
  expect(page.level).toBe(7.5);
});

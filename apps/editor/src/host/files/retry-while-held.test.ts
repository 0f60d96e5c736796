import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";

const { platform } = process;
const runOn = (value: string) => Object.defineProperty(process, "platform", { value });
beforeEach(() => void runOn("win32"));
afterEach(() => {
  runOn(platform);
  vi.restoreAllMocks();
});

const held = () => Object.assign(new Error("EBUSY"), { code: "EBUSY" });

it("retries on Windows while a file is locked, and gives up in the end", async () => {
  const moving = vi
    .fn()
    .mockRejectedValueOnce(held())
    .mockRejectedValueOnce(held())
    .mockResolvedValue("moved");
  expect(await retryWhileHeld(moving)).toBe("moved");
  expect(moving).toHaveBeenCalledTimes(3);

  let now = 0;
  vi.spyOn(performance, "now").mockImplementation(() => (now += 4000));
  const refused = vi.fn().mockRejectedValue(held());
  await expect(retryWhileHeld(refused)).rejects.toThrow("EBUSY");
  expect(refused).toHaveBeenCalledTimes(3);
});

it("doesn't retry permanent errors", async () => {
  const missing = vi.fn().mockRejectedValue(Object.assign(new Error("ENOENT"), { code: "ENOENT" }));
  await expect(retryWhileHeld(missing)).rejects.toThrow("ENOENT");
  runOn("linux");
  const locked = vi.fn().mockRejectedValue(held());
  await expect(retryWhileHeld(locked)).rejects.toThrow("EBUSY");
  expect([missing, locked].map((work) => work.mock.calls.length)).toEqual([1, 1]);
});

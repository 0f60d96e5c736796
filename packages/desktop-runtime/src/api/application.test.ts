/*
 * Checks which `quit` calls count when they come from a `will-quit` listener that prevents the
 * exit. The listener is registered with `once`, so a second `quit` that isn't ignored reaches the
 * mocked `exit`.
 */
import { expect, it, vi } from "vitest";
import { app } from "./application";

it.each<[string, (quit: () => void) => unknown, boolean]>([
  ["immediately", (quit) => quit(), false],
  ["in a microtask", (quit) => Promise.all([null]).then(quit), false],
  ["later", (quit) => setImmediate(quit), true],
])("ignores quit during will-quit, but not after it: called %s", async (_when, later, ends) => {
  const exit = vi.spyOn(app, "exit").mockReturnValue();
  app.once("will-quit", (event) => {
    event.preventDefault();
    later(() => app.quit());
  });
  await app.quit();
  // An accepted second `quit` waits for a `setImmediate` of its own before it exits.
  for (let turn = 0; turn < 5; turn += 1) await new Promise(setImmediate);
  expect(exit).toHaveBeenCalledTimes(ends ? 1 : 0);
  exit.mockClear();
});

import type Phaser from "phaser";
import { afterEach, expect, it, vi } from "vitest";
import { unlockOnInput } from "./audio-unlocking";

class SilentContext extends EventTarget {
  state = "suspended";
  suspend = async () => {};

  async resume() {
    this.state = "running";
    this.dispatchEvent(new Event("statechange"));
  }
}

afterEach(() => vi.unstubAllGlobals());

it("unlocks sound on the first input, and again after a phone call", () => {
  const page = new EventTarget();
  vi.stubGlobal("window", page);
  const context = new SilentContext();
  const sound = { context, locked: true };
  const end = unlockOnInput(sound as unknown as Phaser.Sound.WebAudioSoundManager);
  expect(sound.locked).toBe(true);

  page.dispatchEvent(new Event("keyup"));
  expect(sound).toMatchObject({ locked: false, context: { state: "running" } });
  context.state = "interrupted";
  page.dispatchEvent(new Event("touchend"));
  expect(context.state).toBe("running");

  end();
  context.state = "closed";
  page.dispatchEvent(new Event("keyup"));
  expect(context.state).toBe("closed");
});

it("retries after an audio device error while the game is in the foreground", async () => {
  vi.useFakeTimers();
  vi.stubGlobal("window", new EventTarget());
  const context = new SilentContext();
  const sound = { context, locked: false, gameLostFocus: true };
  const end = unlockOnInput(sound as unknown as Phaser.Sound.WebAudioSoundManager);
  context.dispatchEvent(new Event("error"));
  await vi.advanceTimersByTimeAsync(5000);
  expect(context.state).toBe("suspended");
  sound.gameLostFocus = false;
  await vi.advanceTimersByTimeAsync(1000);
  expect(context.state).toBe("running");

  context.state = "suspended";
  context.dispatchEvent(new Event("error"));
  end();
  await vi.advanceTimersByTimeAsync(5000);
  expect(context.state).toBe("suspended");
  vi.useRealTimers();
});

import type Phaser from "phaser";
import { afterEach, expect, it, vi } from "vitest";
import { unlockOnInput } from "./audio-unlocking";

class SilentContext extends EventTarget {
  state = "suspended";

  async resume() {
    this.state = "running";
    this.dispatchEvent(new Event("statechange"));
  }
}

afterEach(() => vi.unstubAllGlobals());

it("lets sound begin with an input, and go on with the next one after a call", () => {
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

import type Phaser from "phaser";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { AudioMixer } from "./audio-mixer";
import { AudioSettingsStore } from "./audio-settings";
import type { MusicTrackPlan } from "./music-plan";

interface FakeSource {
  loop: boolean;
  loopStart: number;
  loopEnd: number;
  onended?: () => void;
}

/** The parts of an `AudioContext` that the mixer uses, on a clock that the tests control. */
class FakeContext {
  readonly state = "running";
  currentTime = 0;
  readonly sources: FakeSource[] = [];
  readonly levels: { value: number; glidesFrom?: number }[] = [];

  addEventListener(): void {}
  removeEventListener(): void {}

  createBufferSource() {
    const source = {
      playbackRate: { value: 1 },
      loop: false,
      loopStart: 0,
      loopEnd: 0,
      connect: (next: unknown) => next,
      start: () => {},
      stop: () => {},
    };
    this.sources.push(source);
    return source;
  }

  createGain() {
    const gain: { value: number; glidesFrom?: number } = { value: 1 };
    Object.assign(gain, {
      cancelScheduledValues: () => {},
      setTargetAtTime(value: number) {
        gain.glidesFrom = gain.value;
        gain.value = value;
      },
    });
    this.levels.push(gain);
    return { gain, connect: (next: unknown) => next };
  }

  createStereoPanner() {
    return { pan: { value: 0 }, connect: (next: unknown) => next, disconnect: () => {} };
  }
}

interface Tween {
  targets?: unknown;
  onComplete?: () => void;
}

const LATE_PIECES = ["late-field", "late-town", "late-battle"];
const ALBUM = Array.from({ length: 8 }, (_, number) => `album-${number}`);
/** The length of each piece that is loaded lazily. */
const SIX_MINUTES = 6 * 60;

function createMixer() {
  const context = new FakeContext();
  const loaded = new Map<string, { duration: number }>();
  for (const id of ["field", "town", "battle", "rain", "fanfare", "step"]) loaded.set(id, { duration: 10 });
  const arrivals = new Map<string, () => void>();
  let tweens: Tween[] = [];
  const scene = {
    sound: { context, destination: { context }, volume: 1 },
    cache: {
      audio: {
        exists: (id: string) => loaded.has(id),
        get: (id: string) => loaded.get(id),
        add: (id: string, piece: { duration: number }) => loaded.set(id, piece),
        remove: (id: string) => loaded.delete(id),
      },
    },
    time: { delayedCall: (ms: number, act: () => void) => setTimeout(act, ms) },
    tweens: {
      add: (tween: Tween) => tweens.push(tween),
      addCounter: (tween: Tween) => tweens.push(tween),
      killTweensOf(target: unknown) {
        tweens = tweens.filter(({ targets }) => targets !== target);
      },
    },
  };
  const settings = new AudioSettingsStore({ getItem: () => null, setItem: () => {} });
  const mixer = new AudioMixer(scene as unknown as Phaser.Scene, settings);
  Object.assign(context, { decodeAudioData: async () => ({ duration: SIX_MINUTES }) });
  const late = (id: string) =>
    [id, () => new Promise<string>((resolve) => arrivals.set(id, () => resolve("data:,")))] as const;
  mixer.setDeferredAudio(new Map([...LATE_PIECES, ...ALBUM].map(late)));
  return {
    mixer,
    context,
    settings,
    loaded,
    async arrive(id: string) {
      arrivals.get(id)?.();
      await expect.poll(() => loaded.has(id)).toBe(true);
      await new Promise((resolve) => setTimeout(resolve));
    },
    /** The pieces whose files were requested, in this order. */
    requested: () => [...arrivals.keys()],
    finishTweens() {
      for (const tween of tweens.splice(0)) tween.onComplete?.();
    },
    /** The pieces that are playing, by slot. */
    sounding() {
      const { mapTrack, battleTrack, ambienceTrack } = mixer.snapshot();
      return [mapTrack, battleTrack, ambienceTrack].map((track) => (track?.playing ? track.assetId : ""));
    },
  };
}

function plan(assetId: string, differing: Partial<MusicTrackPlan> = {}): MusicTrackPlan {
  const usual = { volume: 0.5, rate: 1, pan: 0, loop: true, loopStart: 0, loopEnd: 0, fadeInMs: 0 };
  return { assetId, ...usual, ...differing };
}

let game: ReturnType<typeof createMixer>;

beforeEach(() => {
  vi.stubGlobal("window", new EventTarget());
  game = createMixer();
});
afterEach(() => vi.unstubAllGlobals());

it("continues a map's music on another map with the same piece, and after a battle", () => {
  const { mixer, context } = game;
  mixer.playMapMusic(plan("field"));
  context.currentTime = 13;
  mixer.playMapMusic(plan("field"));
  expect(mixer.snapshot().mapTrack).toMatchObject({ playing: true, seekSeconds: 3 });

  mixer.startBattleMusic(plan("battle"));
  expect(game.sounding()).toEqual(["", "battle", ""]);
  context.currentTime = 20;
  mixer.endBattleMusic();
  expect(game.sounding()).toEqual(["field", "", ""]);
  expect(mixer.snapshot().mapTrack?.seekSeconds).toBe(3);
  // A piece that starts in the middle fades in, because it would otherwise click.
  expect(context.levels.map(({ glidesFrom }) => glidesFrom)).toEqual([0.5, 0.5, 0]);
});

it("continues event music at the same position with the map's own volume and speed", () => {
  const { mixer, context } = game;
  mixer.playEventMusic(plan("field", { rate: 0.5, volume: 1 }));
  context.currentTime = 8;
  mixer.playMapMusic(plan("field", { fadeInMs: 500 }));
  expect(mixer.snapshot().mapTrack).toMatchObject({ rate: 1, baseVolume: 0.5, seekSeconds: 4 });
  expect(context.levels[1]?.value).toBe(0.5);
});

it("continues the same ambience, unless its volume or speed changes", () => {
  const { mixer, context } = game;
  mixer.playAmbience(plan("rain"));
  context.currentTime = 4;
  mixer.playAmbience(plan("rain"));
  expect(mixer.snapshot().ambienceTrack).toMatchObject({ seekSeconds: 4 });
  mixer.playAmbience(plan("rain", { volume: 0.2 }));
  expect(mixer.snapshot().ambienceTrack).toMatchObject({ baseVolume: 0.2 });
});

it("loops a piece without an intro up to its end point", () => {
  const { mixer, context } = game;
  mixer.playMapMusic(plan("field", { loopEnd: 6 }));
  expect(context.sources[0]).toMatchObject({ loop: true, loopStart: 0, loopEnd: 6 });
});

it("loops a piece after its intro", () => {
  const { mixer, context } = game;
  mixer.playMapMusic(plan("field", { loopStart: 2, loopEnd: 6 }));
  expect(context.sources[0]).toMatchObject({ loop: true, loopStart: 2, loopEnd: 6 });
  context.currentTime = 7;
  expect(mixer.snapshot().mapTrack).toMatchObject({ seekSeconds: 3, markers: ["intro", "loop"] });
});

it("starts music that loads late only if it is still wanted", async () => {
  const { mixer } = game;
  mixer.playMapMusic(plan("late-field"));
  mixer.playMapMusic(plan("late-town"));
  await game.arrive("late-town");
  await game.arrive("late-field");
  expect(game.sounding()).toEqual(["late-town", "", ""]);

  mixer.startBattleMusic(plan("late-battle"));
  mixer.endBattleMusic();
  await game.arrive("late-battle");
  expect(game.sounding()).toEqual(["late-town", "", ""]);
});

it("preloads battle music after the map's own, unless the player has reached another map by then", async () => {
  const { mixer } = game;
  mixer.playMapMusic(plan("late-field"));
  void mixer.preload("late-battle");
  mixer.playMapMusic(plan("late-town"));
  void mixer.preload("album-0");
  await game.arrive("late-field");
  expect(game.requested()).toEqual(["late-field", "late-town"]);
  await game.arrive("late-town");
  expect(game.requested()).toEqual(["late-field", "late-town", "album-0"]);
  await game.arrive("album-0");
  mixer.startBattleMusic(plan("album-0"));
  expect(game.sounding()).toEqual(["", "album-0", ""]);
});

it("preloads music on a map without its own, and keeps preloaded music in the cache", async () => {
  const { mixer, loaded } = game;
  mixer.playMapMusic(plan("missing"));
  for (const piece of ["late-battle", "late-town", "late-battle", "late-field"]) {
    void mixer.preload(piece);
    await new Promise((resolve) => setTimeout(resolve));
    await game.arrive(piece);
  }
  expect([...loaded.keys()].slice(-2)).toEqual(["late-battle", "late-field"]);
});

it("evicts the least recently played music, and reloads it at its captured position", async () => {
  const { mixer, context, loaded } = game;
  const loadedBefore = loaded.size;
  mixer.playMapMusic(plan("late-field"));
  await game.arrive("late-field");
  context.currentTime = 4;
  mixer.captureMusic();
  for (const piece of ALBUM) {
    mixer.playEventMusic(plan(piece));
    await game.arrive(piece);
    mixer.playAmbience(plan("album-0"));
  }
  expect(loaded.size - loadedBefore).toBe(2);
  expect(game.sounding()).toEqual(["album-7", "", "album-0"]);

  expect(loaded.has("late-field")).toBe(false);
  mixer.restoreMusic();
  await game.arrive("late-field");
  expect(mixer.snapshot().mapTrack).toMatchObject({ assetId: "late-field", seekSeconds: 4 });
});

it.each<[whose: string, ask: (mixer: AudioMixer) => void]>([
  ["a map's", (mixer) => mixer.playMapMusic(plan("late-field"))],
  ["an event's", (mixer) => mixer.playEventMusic(plan("late-field"))],
  ["a loaded game's", (mixer) => mixer.changeGame(plan("late-field"), undefined)],
])("delays %s music that loads late until the battle is over", async (_whose, ask) => {
  const { mixer } = game;
  ask(mixer);
  mixer.startBattleMusic(plan("battle"));
  await game.arrive("late-field");
  expect(game.sounding()).toEqual(["", "battle", ""]);
  mixer.endBattleMusic();
  expect(game.sounding()).toEqual(["late-field", "", ""]);
});

it("fades music out without stopping music that starts during the fade", async () => {
  const { mixer } = game;
  mixer.playMapMusic(plan("field"));
  mixer.playAmbience(plan("rain"));
  const faded = Promise.all([mixer.fadeOutMusic(500), mixer.fadeOutAmbience(500)]);
  mixer.playEventMusic(plan("town"));
  game.finishTweens();
  await faded;
  expect(game.sounding()).toEqual(["town", "", ""]);
  await mixer.fadeOutMusic(0);
  expect(game.sounding()).toEqual(["", "", ""]);
});

it("restarts a map's music that was fading out", async () => {
  const { mixer } = game;
  mixer.playMapMusic(plan("field"));
  void mixer.fadeOutMusic(500);
  expect(mixer.playing("map")).toBeUndefined();
  mixer.playMapMusic(plan("field"));
  game.finishTweens();
  expect(game.sounding()).toEqual(["field", "", ""]);
});

it("keeps only the music that a loaded game shares with the previous one", async () => {
  const { mixer, context } = game;
  mixer.playMapMusic(plan("field"));
  mixer.playAmbience(plan("rain"));
  mixer.captureMusic();
  context.currentTime = 3;
  mixer.changeGame(plan("field", { loopEnd: 6 }), undefined);
  expect(game.sounding()).toEqual(["field", "", ""]);
  expect(mixer.snapshot()).toMatchObject({ mapTrack: { seekSeconds: 3 }, hasSavedMusic: false });

  mixer.changeGame(plan("field", { volume: 0.1 }), plan("late-field"));
  expect(mixer.snapshot().mapTrack).toMatchObject({ seekSeconds: 0, baseVolume: 0.1 });
  expect(mixer.playing("ambience")).toMatchObject({ assetId: "late-field" });
  void mixer.fadeOutMusic(500);
  mixer.changeGame(plan("field", { volume: 0.1 }), undefined);
  await game.arrive("late-field");
  game.finishTweens();
  expect(game.sounding()).toEqual(["field", "", ""]);

  mixer.changeGame(plan("field"), undefined, plan("town"));
  mixer.restoreMusic();
  expect(game.sounding()).toEqual(["town", "", ""]);
});

it.each(["town", "field"])("loading a save in battle plays only the music of %s", (loaded) => {
  const { mixer, context } = game;
  mixer.playMapMusic(plan("field"));
  mixer.startBattleMusic(plan("battle"));
  mixer.changeGame(plan(loaded), undefined);
  expect(game.sounding()).toEqual([loaded, "", ""]);
  expect(context.sources).toHaveLength(3);
});

it("restores captured music at its position", () => {
  const { mixer, context } = game;
  mixer.restoreMusic();
  mixer.playEventMusic(plan("field"));
  context.currentTime = 4;
  mixer.captureMusic();
  mixer.playEventMusic(plan("town"));
  mixer.restoreMusic();
  expect(mixer.snapshot().mapTrack).toMatchObject({ assetId: "field", seekSeconds: 4 });
});

it("ducks music under a jingle and follows the player's volumes", async () => {
  const { mixer, context, settings } = game;
  mixer.playMapMusic(plan("field"));
  const ended = vi.fn();
  const jingle = mixer.playJingle("fanfare", 0.8).then(ended);
  settings.update({ music: 0.5, jingle: 0 });
  expect(context.levels.map(({ value }) => value)).toEqual([0.5 * 0.5 * 0.25, 0.8]);
  await Promise.resolve();
  expect(ended).not.toHaveBeenCalled();
  context.sources[1]?.onended?.();
  await jingle;
  expect(context.levels[0]?.value).toBe(0.25);
  await mixer.playJingle("missing", 1);
});

it("loads music that is played as a jingle", async () => {
  const { mixer, context } = game;
  mixer.playMapMusic(plan("field"));
  const ended = vi.fn();
  const jingle = mixer.playJingle("late-town", 0.8).then(ended);
  await game.arrive("late-town");
  expect(mixer.snapshot()).toMatchObject({ jinglePlaying: true, duck: 0.25 });
  expect(ended).not.toHaveBeenCalled();
  context.sources[1]?.onended?.();
  await jingle;
  void mixer.playJingle("late-battle", 0.8);
  mixer.destroy();
  await game.arrive("late-battle");
  expect(mixer.snapshot().jinglePlaying).toBe(false);
});

it("resolves for a jingle that never loads", async () => {
  vi.useFakeTimers();
  const ended = vi.fn();
  void game.mixer.playJingle("late-town", 0.8).then(ended);
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(ended).toHaveBeenCalled();
  await game.arrive("late-town");
  expect(game.mixer.snapshot().jinglePlaying).toBe(false);
});

it("resolves for a jingle without an audio device", async () => {
  vi.useFakeTimers();
  const ended = vi.fn();
  void game.mixer.playJingle("fanfare", 0.8).then(ended);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1000);
  vi.useRealTimers();
  expect(ended).toHaveBeenCalled();
});

it("loads music that is played as a sound effect, and keeps the map's music", async () => {
  const { mixer, context } = game;
  mixer.playMapMusic(plan("field"));
  mixer.playSfx("late-town", 0.5);
  // A second request while the sound is loading must not double its volume.
  mixer.playSfx("late-town", 0.5);
  await game.arrive("late-town");
  expect(mixer.snapshot().activeSfx).toBe(1);
  expect(context.sources[1]?.loop).toBe(false);
  expect(game.sounding()).toEqual(["field", "", ""]);
  expect(mixer.playing("map")).toMatchObject({ assetId: "field" });
  context.sources[1]?.onended?.();
  mixer.playSfx("late-town", 0.5);
  expect(mixer.snapshot().activeSfx).toBe(1);
});

it("drops the previous game's late sounds after a load", async () => {
  const { mixer } = game;
  mixer.playSfx("late-town", 1);
  const jingle = mixer.playJingle("late-battle", 1);
  mixer.changeGame(undefined, undefined);
  mixer.playSfx("late-field", 1);
  for (const piece of LATE_PIECES) await game.arrive(piece);
  await jingle;
  expect(mixer.snapshot()).toMatchObject({ activeSfx: 1, jinglePlaying: false });
});

it("loading a save stops music that plays as an effect, but not the click of the button", async () => {
  const { mixer } = game;
  mixer.playSfx("late-town", 1);
  await game.arrive("late-town");
  void mixer.playJingle("fanfare", 1);
  mixer.playSfx("step", 1);
  mixer.changeGame(undefined, undefined);
  expect(mixer.snapshot()).toMatchObject({ activeSfx: 1, jinglePlaying: false });
});

it("replaces a voice clip with the next one once the player has continued, and no other sounds", () => {
  const { mixer, context } = game;
  mixer.setVoiceClips(new Set(["field", "town", "battle"]));
  for (const sound of ["field", "town", "step"]) mixer.playSfx(sound, 1);
  context.currentTime = 1;
  mixer.endMessage();
  expect(mixer.snapshot().activeSfx).toBe(3);
  for (const sound of ["step", "battle"]) mixer.playSfx(sound, 1);
  expect(mixer.snapshot().activeSfx).toBe(3);
  context.currentTime = 2;
  mixer.playSfx("town", 1);
  expect(mixer.snapshot().activeSfx).toBe(4);
});

it.each([
  [{ x: 0, y: 0 }, 0.8],
  [{ x: 160, y: 0 }, 0.2],
  [{ x: 0, y: 320 }, undefined],
])("sets a sound's volume by its distance from the listener: %j", (source, volume) => {
  game.mixer.setSoundLevels(new Map([["step", 0.8]]));
  game.mixer.playSfxAt("step", 1, source, { x: 0, y: 0 }, 320);
  expect(game.context.levels[0]?.value).toBe(volume);
});

it("plays simultaneous copies of a sound once, at the loudest volume", () => {
  const { mixer, context } = game;
  for (const volume of [0.3, 0.8, 0.5]) mixer.playSfx("step", volume);
  expect(context.levels.map(({ value }) => value)).toEqual([0.8]);
  context.currentTime = 0.02;
  mixer.playSfx("step", 0.3);
  expect(mixer.snapshot().activeSfx).toBe(2);
});

it("stops all sound when the game ends, including sounds that still load", async () => {
  const { mixer } = game;
  mixer.playAmbience(plan("rain"));
  mixer.playMapMusic(plan("late-field"));
  mixer.playSfx("step", 1);
  const jingle = mixer.playJingle("fanfare", 1);
  mixer.destroy();
  await jingle;
  await game.arrive("late-field");
  expect(game.sounding()).toEqual(["", "", ""]);
  expect(mixer.snapshot()).toMatchObject({ activeSfx: 0, jinglePlaying: false });
});

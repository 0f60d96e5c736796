import type { AudioEntry } from "@halvane/shared/model/audio";
import { useEffect, useRef } from "react";
import { resolveLoopRegion } from "./loop-region";

interface PreviewPlayerProps {
  entry: AudioEntry;
  dataUrl: string;
  /** Seconds; absent until it is known. */
  duration: number | undefined;
  onVolume: (volume: number) => void;
}

/** The platform takes no other playback rates. */
const PLAYABLE_RATES = { min: 0.0625, max: 16 };
const JUMP_AHEAD_SECONDS = 0.05;
const LEAST_VOLUME_STEP = 0.001;
/** The player reports volumes a little rounded. */
const VOLUME_ECHO = 0.004;

const clamp01 = (value: number) => Math.min(1, Math.max(0, value));

/** Plays a file as the entry says: with its volume, pitch, fades and the part that repeats. */
export function PreviewPlayer({ entry, dataUrl, duration, onVolume }: PreviewPlayerProps) {
  const player = useRef<HTMLAudioElement>(null);
  const ownVolume = useRef(entry.volume);
  const playStartedAt = useRef(0);
  const { volume, pitch, loop, loopStart, loopEnd, fadeInMs, fadeOutMs } = entry;

  useEffect(() => {
    const audio = player.current!;
    audio.preservesPitch = false;
    audio.playbackRate = Math.min(PLAYABLE_RATES.max, Math.max(PLAYABLE_RATES.min, pitch));
  }, [pitch, dataUrl]);

  useEffect(() => {
    const audio = player.current!;
    let frame = 0;

    function setVolume(next: number) {
      ownVolume.current = next;
      if (Math.abs(audio.volume - next) > LEAST_VOLUME_STEP) audio.volume = next;
    }

    const region = () =>
      resolveLoopRegion(loopStart, loopEnd, Number.isFinite(audio.duration) ? audio.duration : duration);

    function step() {
      const repeated = loop ? region() : undefined;
      if (repeated && audio.currentTime >= repeated.end - JUMP_AHEAD_SECONDS) {
        audio.currentTime = repeated.start;
      }
      const end = repeated?.end ?? audio.duration;
      // The fade belongs to the start of play: jumps and repeats go on at full volume.
      const played = audio.currentTime - playStartedAt.current;
      if (played < 0 || played >= fadeInMs / 1000) playStartedAt.current = Number.NEGATIVE_INFINITY;
      const fadedIn = (audio.currentTime - playStartedAt.current) / (fadeInMs / 1000);
      const fadedOut =
        fadeOutMs > 0 && Number.isFinite(end) ? (end - audio.currentTime) / (fadeOutMs / 1000) : 1;
      setVolume(clamp01(volume * Math.min(1, clamp01(fadedIn), clamp01(fadedOut))));
      frame = requestAnimationFrame(step);
    }

    function restartSteps() {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(step);
    }

    function onPlay() {
      playStartedAt.current = audio.currentTime;
      restartSteps();
    }

    function onPause() {
      cancelAnimationFrame(frame);
      setVolume(clamp01(volume));
    }

    function onEnded() {
      const repeated = loop ? region() : undefined;
      if (!repeated) return;
      audio.currentTime = repeated.start;
      audio.play().catch(() => {});
    }

    audio.addEventListener("play", onPlay);
    audio.addEventListener("pause", onPause);
    audio.addEventListener("ended", onEnded);
    if (audio.paused) setVolume(clamp01(volume));
    else restartSteps();
    return () => {
      cancelAnimationFrame(frame);
      audio.removeEventListener("play", onPlay);
      audio.removeEventListener("pause", onPause);
      audio.removeEventListener("ended", onEnded);
    };
  }, [volume, loop, loopStart, loopEnd, fadeInMs, fadeOutMs, duration]);

  return (
    // biome-ignore lint/a11y/useMediaCaption: the project's own music and sounds
    <audio
      ref={player}
      className="audio-player"
      controls
      src={dataUrl || undefined}
      loop={loop && !resolveLoopRegion(loopStart, loopEnd, duration)}
      onVolumeChange={({ currentTarget }) => {
        const chosen = currentTarget.volume;
        // What the fades write comes back here, too.
        if (chosen !== volume && Math.abs(chosen - ownVolume.current) >= VOLUME_ECHO) onVolume(chosen);
      }}
    />
  );
}

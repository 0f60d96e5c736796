import { bytesOfDataUrl } from "@halvane/shared/assets/data-url";
import { resolveLoopRegion } from "./loop-region";

export interface Waveform {
  /** The peak of each part of the file, from 0 to 1. */
  peaks: Float32Array;
  /** The file's length in seconds. */
  duration: number;
}

export const CANVAS_WIDTH = 960;
export const CANVAS_HEIGHT = 180;
export const LOOP_START_COLOR = "#53c46b";
export const LOOP_END_COLOR = "#f06b7c";

const PEAK_BUCKETS = 480;
const WAVE_COLOR = "#54c8d9";
const LOOP_FILL = "rgba(83, 196, 107, 0.14)";
const MARGIN_PIXELS = 8;
const LEAST_PEAK = 0.02;
const MARKER_WIDTH = 2;

/** Decodes the data URL here, because the page isn't allowed to fetch it. */
export async function readWaveform(dataUrl: string): Promise<Waveform> {
  const context = new AudioContext();
  try {
    const audio = await context.decodeAudioData(bytesOfDataUrl(dataUrl).buffer);
    return { peaks: computePeaks(audio.getChannelData(0), PEAK_BUCKETS), duration: audio.duration };
  } finally {
    await context.close();
  }
}

export function computePeaks(samples: Float32Array, bucketCount: number): Float32Array {
  const perBucket = Math.max(1, Math.floor(samples.length / bucketCount));
  return Float32Array.from({ length: bucketCount }, (_, bucket) => {
    const end = Math.min(samples.length, (bucket + 1) * perBucket);
    let peak = 0;
    for (let index = bucket * perBucket; index < end; index += 1) {
      peak = Math.max(peak, Math.abs(samples[index]!));
    }
    return peak;
  });
}

export function drawWaveform(
  canvas: HTMLCanvasElement,
  waveform: Waveform | undefined,
  loopStart: number,
  loopEnd: number,
): void {
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  const { width, height } = canvas;
  context.clearRect(0, 0, width, height);
  if (!waveform || waveform.duration <= 0) return;

  const middle = height / 2;
  const barWidth = width / waveform.peaks.length;
  context.fillStyle = WAVE_COLOR;
  waveform.peaks.forEach((peak, index) => {
    const amplitude = Math.max(LEAST_PEAK, peak) * (middle - MARGIN_PIXELS);
    context.fillRect(index * barWidth, middle - amplitude, Math.max(1, barWidth - 0.5), amplitude * 2);
  });

  const region = resolveLoopRegion(loopStart, loopEnd, waveform.duration);
  if (!region) return;
  const [startX, endX] = [region.start, region.end].map((seconds) => (seconds / waveform.duration) * width);
  context.fillStyle = LOOP_FILL;
  context.fillRect(startX!, 0, Math.max(1, endX! - startX!), height);
  context.fillStyle = LOOP_START_COLOR;
  context.fillRect(startX!, 0, MARKER_WIDTH, height);
  context.fillStyle = LOOP_END_COLOR;
  context.fillRect(Math.min(endX!, width - MARKER_WIDTH), 0, MARKER_WIDTH, height);
}

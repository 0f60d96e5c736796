import { useEffect, useRef, useState } from "react";
import { resolveLoopRegion } from "./loop-region";
import {
  CANVAS_HEIGHT,
  CANVAS_WIDTH,
  drawWaveform,
  LOOP_END_COLOR,
  LOOP_START_COLOR,
  readWaveform,
  type Waveform,
} from "./waveform";

interface AudioWaveformProps {
  /** Empty while the file is being loaded. */
  dataUrl: string;
  loopStart: number;
  loopEnd: number;
  /** Called with the file's length in seconds once it is decoded. */
  onDuration: (seconds: number) => void;
}

export function AudioWaveform({ dataUrl, loopStart, loopEnd, onDuration }: AudioWaveformProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [waveform, setWaveform] = useState<Waveform>();
  const [failed, setFailed] = useState(false);

  useEffect(() => {
    setWaveform(undefined);
    setFailed(false);
    if (!dataUrl) return;
    let superseded = false;
    readWaveform(dataUrl).then(
      (decoded) => {
        if (superseded) return;
        setWaveform(decoded);
        onDuration(decoded.duration);
      },
      () => !superseded && setFailed(true),
    );
    return () => {
      superseded = true;
    };
  }, [dataUrl, onDuration]);

  useEffect(() => {
    if (canvas.current) drawWaveform(canvas.current, waveform, loopStart, loopEnd);
  }, [waveform, loopStart, loopEnd]);

  if (failed) return <p className="audio-waveform muted">Waveform preview not available for this file.</p>;
  return (
    <figure className="audio-waveform">
      <canvas ref={canvas} width={CANVAS_WIDTH} height={CANVAS_HEIGHT} aria-label="Waveform" />
      <figcaption className="row">
        {dataUrl && !waveform && <span role="status">Decoding waveform…</span>}
        {waveform && resolveLoopRegion(loopStart, loopEnd, waveform.duration) && (
          <>
            <span className="loop-swatch" style={{ background: LOOP_START_COLOR }} /> Loop start
            <span className="loop-swatch" style={{ background: LOOP_END_COLOR }} /> Loop end
          </>
        )}
      </figcaption>
    </figure>
  );
}

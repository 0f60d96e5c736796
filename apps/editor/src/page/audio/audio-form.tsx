import { AUDIO_ENTRY_CATEGORIES, type AudioEntry, AudioEntrySchema } from "@halvane/shared/model/audio";
import { useMemo } from "react";
import { ChoiceField } from "../form/choice-field";
import { Checkbox } from "../form/controls";
import { NumberField } from "../form/number-field";
import { recordFaults } from "../form/record-faults";
import { SliderField } from "../form/slider-field";
import { TextField } from "../form/text-field";
import { MAX_FADE_MS, validateFadeMs, validateLoopRange } from "./loop-region";
import { changeKind, renameSound } from "./sound-settings";

const CATEGORY_NAMES: Record<AudioEntry["category"], string> = {
  music: "Background music",
  "battle-music": "Battle music",
  victory: "Victory music",
  ambience: "Ambience",
  environment: "Environmental loop",
  "musical-effect": "Musical effect",
  sound: "Sound effect",
  interface: "Interface sound",
  voice: "Voice clip",
};

/** Edits an entry. Edits with the same `slider` are undone as one step. */
export type EditAudio = (label: string, change: Partial<AudioEntry>, slider?: string) => void;

interface AudioFormProps {
  entry: AudioEntry;
  duration: number | undefined;
  edit: EditAudio;
}

export function AudioForm({ entry, duration, edit }: AudioFormProps) {
  const faults = useMemo(() => recordFaults(AudioEntrySchema, entry), [entry]);
  const { volume, loopStart, loopEnd, fadeInMs, fadeOutMs } = entry;
  const loopFault = validateLoopRange(loopStart, loopEnd, duration);
  return (
    <>
      <div className="form-grid">
        <TextField
          label="Name"
          error={faults.get("name")}
          value={entry.name}
          onChange={(name) => renameSound("Rename audio", entry, name)}
        />
        <ChoiceField
          label="Category"
          value={entry.category}
          choices={AUDIO_ENTRY_CATEGORIES.map((category) => [category, CATEGORY_NAMES[category]] as const)}
          onChoose={(category) => changeKind(entry, category)}
        />
        <SliderField
          label={`Volume ${Math.round(volume * 100)}%`}
          min={0}
          max={1}
          step={0.05}
          value={volume}
          onChange={(volume) => edit("Change audio volume", { volume }, "audio-volume")}
        />
        <SliderField
          label="Pan"
          help="The preview doesn't play this."
          min={-1}
          max={1}
          step={0.05}
          value={entry.pan}
          onChange={(pan) => edit("Change audio pan", { pan }, "audio-pan")}
        />
        <NumberField
          label="Pitch"
          help="Preview shifts playback speed to make pitch audible."
          error={faults.get("pitch")}
          asTyped
          min={0.25}
          max={4}
          step={0.05}
          value={entry.pitch}
          onChange={(pitch) => edit("Change audio pitch", { pitch })}
        />
        <Checkbox
          label="Loop"
          checked={entry.loop}
          onChange={(loop) => edit("Toggle audio loop", { loop })}
        />
        <SecondsField
          label="Loop start (seconds)"
          help="Blank or 0 starts from the beginning."
          value={loopStart}
          onChange={(start) => edit("Change audio loop start", { loopStart: start })}
        />
        <SecondsField
          label="Loop end (seconds)"
          help="Blank or 0 loops to the end of the file."
          value={loopEnd}
          onChange={(end) => edit("Change audio loop end", { loopEnd: end })}
        />
        {loopFault && (
          <p className="notice form-wide" role="alert">
            {loopFault}
          </p>
        )}
        <FadeField
          label="Fade in (ms)"
          value={fadeInMs}
          onChange={(fade) => edit("Change audio fade in", { fadeInMs: fade })}
        />
        <FadeField
          label="Fade out (ms)"
          value={fadeOutMs}
          onChange={(fade) => edit("Change audio fade out", { fadeOutMs: fade })}
        />
      </div>
      <p className="panel-note">
        In the game, sound effects use only the volume; music and ambience use everything except the fade out.
        The commands Play Music and Play Ambience have their own volume, pitch, pan and fade in. Preview
        playback is non-destructive. Imported audio is never converted or overwritten.
      </p>
    </>
  );
}

interface TimeFieldProps {
  label: string;
  help?: string;
  value: number;
  onChange: (value: number) => void;
}

function SecondsField({ value, ...field }: TimeFieldProps) {
  return <NumberField {...field} min={0} step={0.1} placeholder="0" value={value || ""} />;
}

function FadeField({ value, ...field }: TimeFieldProps) {
  return (
    <NumberField
      {...field}
      help={`0 to ${MAX_FADE_MS} ms.`}
      error={validateFadeMs(value)}
      whole
      min={0}
      step={50}
      placeholder="0"
      value={value || ""}
    />
  );
}

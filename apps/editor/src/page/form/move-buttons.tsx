import { GlyphButton } from "./button";

interface MoveButtonsProps {
  /** What the row holds, such as "choice 2". */
  name: string;
  place: number;
  /** How many rows there are. */
  count: number;
  onMove: (step: -1 | 1) => void;
}

const WAYS = [
  ["↑", "up", -1],
  ["↓", "down", 1],
] as const;

/** Move a row of a list by one place. */
export function MoveButtons({ name, place, count, onMove }: MoveButtonsProps) {
  return WAYS.map(([glyph, way, step]) => (
    <GlyphButton
      key={way}
      glyph={glyph}
      data-once="until-pause"
      label={`Move ${name} ${way}`}
      disabled={place + step < 0 || place + step === count}
      onClick={() => onMove(step)}
    />
  ));
}

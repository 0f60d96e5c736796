import { GlyphButton } from "./button";

interface MoveButtonsProps {
  /** The name of the row, such as "choice 2". */
  name: string;
  place: number;
  count: number;
  onMove: (step: -1 | 1) => void;
}

const WAYS = [
  ["↑", "up", -1],
  ["↓", "down", 1],
] as const;

/** Two buttons that move a list row up or down by one. */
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

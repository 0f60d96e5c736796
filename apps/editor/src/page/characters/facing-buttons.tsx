import type { VisualDirection } from "@halvane/shared/model/directions";

const DIRECTIONS: readonly (readonly [direction: VisualDirection, glyph: string])[] = [
  ["south", "↓"],
  ["southwest", "↙"],
  ["west", "←"],
  ["northwest", "↖"],
  ["north", "↑"],
  ["northeast", "↗"],
  ["east", "→"],
  ["southeast", "↘"],
];

interface FacingButtonsProps {
  facing: VisualDirection;
  onFace: (facing: VisualDirection) => void;
}

export function FacingButtons({ facing, onFace }: FacingButtonsProps) {
  return (
    <div className="button-row">
      {DIRECTIONS.map(([direction, glyph]) => (
        <button
          key={direction}
          type="button"
          className="glyph-button"
          title={direction}
          aria-label={`Face ${direction}`}
          aria-pressed={direction === facing}
          onClick={() => onFace(direction)}
        >
          {glyph}
        </button>
      ))}
    </div>
  );
}

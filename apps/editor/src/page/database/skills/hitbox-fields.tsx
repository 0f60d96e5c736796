import type { HitShape } from "@halvane/shared/model/hit-shapes";
import { ChoiceField } from "../../form/choice-field";
import { NumberField } from "../../form/number-field";
import { useValuePerOption } from "../../form/use-value-per-option";

const LOWEST_OFFSET = -10_000;

const SHAPES: Record<HitShape["shape"], (x: number, y: number) => HitShape> = {
  rectangle: (x, y) => ({ shape: "rectangle", x, y, width: 40, height: 36 }),
  circle: (x, y) => ({ shape: "circle", x, y, radius: 20 }),
};

interface HitboxFieldsProps {
  hitbox: HitShape;
  onChange: (label: string, hitbox: HitShape) => void;
}

export function HitboxFields({ hitbox, onChange }: HitboxFieldsProps) {
  const { shape: _shape, ...members } = hitbox;
  const { x, y } = hitbox;
  const hitboxOf = useValuePerOption(hitbox.shape, hitbox);
  return (
    <>
      <ChoiceField
        label="Hitbox shape"
        value={hitbox.shape}
        choices={[
          ["rectangle", "Rectangle"],
          ["circle", "Circle"],
        ]}
        onChoose={(shape) =>
          onChange("Change hitbox shape", { ...hitboxOf(shape, SHAPES[shape](x, y)), x, y })
        }
      />
      {Object.entries(members).map(([member, value]) => {
        const isOffset = member === "x" || member === "y";
        return (
          <NumberField
            key={member}
            label={`Hitbox ${member} (px)`}
            asTyped={isOffset}
            min={isOffset ? LOWEST_OFFSET : 1}
            step={1}
            value={value}
            onChange={(next) => onChange(`Change hitbox ${member}`, { ...hitbox, [member]: next })}
          />
        );
      })}
    </>
  );
}

import type { TileDefinition } from "@halvane/shared/model/tilesets";
import { Button } from "../form/button";
import { Checkbox, TextInput } from "../form/controls";
import { Field } from "../form/field";
import { NumberField } from "../form/number-field";
import type { EditTiles } from "./edit-tileset";
import { newAnimation, parseFrameTileIds } from "./tile-values";

export function AnimationFields({ tile, edit }: { tile: TileDefinition; edit: EditTiles }) {
  const { animation } = tile;
  return (
    <section className="tile-panel-section">
      <h3>Animation</h3>
      {animation ? (
        <>
          <div className="form-grid">
            <Field label="Frame tiles">
              <TextInput
                data-field="tile-animation-frames"
                value={animation.frameTileIds.join(", ")}
                onChange={({ target }) => {
                  const frameTileIds = parseFrameTileIds(target.value);
                  if (!frameTileIds) return;
                  edit("Change tile animation frames", (draft) => {
                    if (draft.animation) draft.animation.frameTileIds = frameTileIds;
                  });
                }}
              />
            </Field>
            <NumberField
              data-field="tile-animation-duration"
              label="Frame ms"
              whole
              min={40}
              max={10000}
              value={animation.frameDurationMs}
              onChange={(milliseconds) =>
                edit("Change tile animation speed", (draft) => {
                  if (draft.animation) draft.animation.frameDurationMs = milliseconds;
                })
              }
            />
          </div>
          <Checkbox
            data-field="tile-animation-loop"
            label="Loop"
            checked={animation.loop !== false}
            onChange={({ target }) =>
              edit("Change tile animation loop", (draft) => {
                if (draft.animation) draft.animation.loop = target.checked;
              })
            }
          />
          <Button
            small
            data-action="remove-tile-animation"
            onClick={() =>
              edit("Remove tile animation", (draft) => {
                delete draft.animation;
              })
            }
          >
            Remove animation
          </Button>
        </>
      ) : (
        <Button
          small
          data-action="add-tile-animation"
          onClick={() =>
            edit("Add tile animation", (draft) => {
              draft.animation = newAnimation(draft);
            })
          }
        >
          Add animation
        </Button>
      )}
    </section>
  );
}

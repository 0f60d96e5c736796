import type { TileDefinition } from "@halvane/shared/model/tilesets";
import { Button } from "../form/button";
import { Checkbox } from "../form/controls";
import { NumberField } from "../form/number-field";
import { TextField } from "../form/text-field";
import type { EditTiles } from "./edit-tileset";
import { newAnimation, parseFrameTileIds } from "./tile-values";

export function AnimationFields({ tile, edit }: { tile: TileDefinition; edit: EditTiles }) {
  const { animation } = tile;
  return (
    <section className="tile-panel-section stack">
      <h3>Animation</h3>
      {animation ? (
        <>
          <div className="form-grid">
            <TextField
              label="Frame tiles"
              data-field="tile-animation-frames"
              value={animation.frameTileIds.join(", ")}
              onChange={(text) => {
                const frameTileIds = parseFrameTileIds(text);
                if (!frameTileIds) return;
                edit("Change tile animation frames", (draft) => {
                  if (draft.animation) draft.animation.frameTileIds = frameTileIds;
                });
              }}
            />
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
            onChange={(isChecked) =>
              edit("Change tile animation loop", (draft) => {
                if (draft.animation) draft.animation.loop = isChecked;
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

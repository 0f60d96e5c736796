/*
 * Shows the animation of one tile and turns each input into a labeled edit. A tile without an
 * animation gets only a button that adds one; otherwise there are fields for its frames, speed and
 * loop, and a button that removes it. The component keeps no state: it reads values from `tile`
 * and sends changes through `edit`.
 */
import type { TileAnimation, TileDefinition } from "@halvane/shared/model/tilesets";
import { Button } from "../form/button";
import { Checkbox } from "../form/controls";
import { NumberField } from "../form/number-field";
import { TextField } from "../form/text-field";
import { applyChange } from "../store/edit-record";
import type { EditTiles } from "./edit-tileset";
import { newAnimation, parseFrameTileIds } from "./tile-values";

export function AnimationFields({ tile, edit }: { tile: TileDefinition; edit: EditTiles }) {
  const { animation } = tile;
  // Works on the draft's own animation, not on the one shown here, because one edit can run for
  // several selected tiles.
  const change = (label: string, values: Partial<TileAnimation>) =>
    edit(label, (draft) => applyChange(draft.animation, values));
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
                // A falsy result leaves the stored frames as they are. An empty array would pass
                // this check, since arrays are truthy.
                const frameTileIds = parseFrameTileIds(text);
                if (frameTileIds) change("Change tile animation frames", { frameTileIds });
              }}
            />
            <NumberField
              data-field="tile-animation-duration"
              label="Frame ms"
              whole
              min={40}
              max={10000}
              value={animation.frameDurationMs}
              onChange={(frameDurationMs) => change("Change tile animation speed", { frameDurationMs })}
            />
          </div>
          <Checkbox
            data-field="tile-animation-loop"
            label="Loop"
            checked={animation.loop !== false}
            onChange={(loop) => change("Change tile animation loop", { loop })}
          />
          <Button
            small
            data-action="remove-tile-animation"
            onClick={() => edit("Remove tile animation", { animation: undefined })}
          >
            Remove animation
          </Button>
        </>
      ) : (
        <Button
          small
          data-action="add-tile-animation"
          data-once
          onClick={() =>
            edit("Add tile animation", (draft) => {
              // Runs once per edited tile, so the new animation is made from that tile and not
              // from the one on display.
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

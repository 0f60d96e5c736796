/*
 * Shows the commands of a loop as a list in which they can be added, opened, reordered and
 * deleted. The list lives in `values.commands`; moving and deleting build a new array and hand it
 * to `set`, while adding and editing leave the array alone and go through `openNested`.
 */
import type { EventCommand } from "@halvane/shared/model/commands";
import { Button, GlyphButton, RemoveButton } from "../../form/button";
import { MoveButtons } from "../../form/move-buttons";
import { commandTag } from "../commands/command-labels";
import { describeCommand } from "../commands/describe-command";
import type { FormField } from "./form-field";

/** The commands that a loop repeats. Each is edited in its own form, which replaces this one. */
export const LOOP_BODY_FIELD: FormField = {
  wide: true,
  View({ values, set, nameOf, openNested }) {
    const body = values.commands as EventCommand[];
    // `to` counts in the list from which the command has already been removed. Moving A in [A, B,
    // C] from 0 to 1 first gives [B, C], then [B, A, C].
    const move = (from: number, to: number) => {
      const moved = body.toSpliced(from, 1);
      set({ commands: moved.toSpliced(to, 0, body[from]!) });
    };
    return (
      <section className="card" aria-label="Loop body">
        <div className="card-heading">
          Loop body
          <span className="spacer" />
          <Button small data-once onClick={() => openNested({ index: body.length })}>
            Add command to loop
          </Button>
        </div>
        {body.length === 0 && (
          <p className="panel-note">The loop body is empty — add the commands that should repeat.</p>
        )}
        {body.map((command, index) => {
          const position = index + 1;
          // Passing the command opens it for editing. The add button passes only an index,
          // `body.length`, which means a new command at the end.
          const edit = () => openNested({ index, command });
          // The key is the position, so after a move the rows stay where they are and show other
          // commands.
          return (
            <div key={index} className="row loop-command">
              <span className="command-number">{position}</span>
              <button type="button" className="command-main" onClick={edit}>
                <span className="command-tag">{commandTag(command.type)}</span>
                <strong className="ellipsis">{describeCommand(command, nameOf)}</strong>
              </button>
              <GlyphButton glyph="✎" label={`Edit loop command ${position}`} onClick={edit} />
              <MoveButtons
                name={`loop command ${position}`}
                place={index}
                count={body.length}
                onMove={(step) => move(index, index + step)}
              />
              <RemoveButton
                label={`Delete loop command ${position}`}
                onClick={() => set({ commands: body.toSpliced(index, 1) })}
              />
            </div>
          );
        })}
      </section>
    );
  },
};

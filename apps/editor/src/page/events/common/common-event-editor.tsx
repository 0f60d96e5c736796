import type { CommonEvent } from "@halvane/shared/model/common-events";
import { LONGEST_NAME } from "@halvane/shared/model/record-names";
import { counted } from "@halvane/shared/text/counted";
import { type Ref, useRef } from "react";
import { flushSync } from "react-dom";
import { GlyphButton } from "../../form/button";
import { ChoiceField } from "../../form/choice-field";
import { listBox, listBoxEntry } from "../../form/list-box";
import { TextField } from "../../form/text-field";
import { beginNaming } from "../../form/undo-in-fields";
import { editRecord } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { openTool, useOpenedRecord } from "../../store/open-tool";
import { useListMemory } from "../../view-state/list-memory";
import { CommandList } from "../commands/command-list";
import { newCommonEvent } from "./new-common-event";
import "../event-editor.css";

const TRIGGERS: [CommonEvent["trigger"], string][] = [
  ["manual", "Called by an event"],
  ["automatic", "Automatic"],
  ["parallel", "Parallel"],
];

const choose = (id: string) => openTool("common-events", id);

/** The editor for common events: command lists that events and plugins can call. */
export function CommonEventEditor() {
  const project = useEditorStore((state) => state.openedProject);
  const chosenId = useOpenedRecord("common-events");
  const nameField = useRef<HTMLInputElement>(null);
  const list = useRef<HTMLDivElement>(null);
  const commonEvents = project?.bundle.commonEvents;
  const shown = commonEvents?.find(({ id }) => id === chosenId) ?? commonEvents?.[0];
  useListMemory(list, "common events", shown?.id);
  if (!project) return <div className="empty-state">Open a project first.</div>;
  const { bundle } = project;

  function add() {
    const added = newCommonEvent(bundle.commonEvents);
    flushSync(() => {
      useEditorStore.getState().mutateBundle("Add common event", ({ commonEvents }) => {
        commonEvents.push(added);
      });
      choose(added.id);
    });
    beginNaming(nameField.current);
  }

  return (
    <div className="event-editor">
      <aside className="event-list stack" aria-label="Common events">
        <header className="row">
          <h2>Common Events</h2>
          <span className="spacer" />
          <GlyphButton
            glyph="＋"
            label="Add common event"
            data-action="add-common-event"
            data-once
            onClick={add}
          />
        </header>
        {!shown && <p className="muted">No common events yet.</p>}
        <div
          ref={list}
          className="event-list-entries"
          {...listBox({
            label: "Common events",
            entries: bundle.commonEvents,
            chosen: shown ? bundle.commonEvents.indexOf(shown) : -1,
            onChoose: choose,
          })}
        >
          {bundle.commonEvents.map(({ id, name, commands }) => (
            <button
              key={id}
              {...listBoxEntry(id, id === shown?.id, choose)}
              className={`list-item event-entry ${id === shown?.id ? "active" : ""}`}
            >
              <span className="event-entry-text">
                <span className="ellipsis">{name}</span>
                <small className="muted ellipsis">
                  {id} · {counted(commands.length, "command")}
                </small>
              </span>
            </button>
          ))}
        </div>
      </aside>
      {shown ? (
        <div className="event-detail">
          <CommandList
            bundle={bundle}
            listId={shown.id}
            commands={shown.commands}
            noun="common event command"
            heading={<CommonEventFields event={shown} nameField={nameField} />}
            onEdit={(label, change) =>
              editRecord("commonEvents", shown.id, label, ({ commands }) => change(commands))
            }
          />
        </div>
      ) : (
        <div className="empty-state">Add a common event to begin.</div>
      )}
    </div>
  );
}

interface CommonEventFieldsProps {
  event: CommonEvent;
  nameField: Ref<HTMLInputElement>;
}

function CommonEventFields({ event, nameField }: CommonEventFieldsProps) {
  const edit = (label: string, change: Partial<CommonEvent>) =>
    editRecord("commonEvents", event.id, label, change);
  return (
    <div className="common-event-fields">
      <TextField
        key={event.id}
        ref={nameField}
        label="Name"
        name="common-event-name"
        required
        maxLength={LONGEST_NAME}
        value={event.name}
        onChange={(name) => edit("Rename common event", { name })}
      />
      <ChoiceField
        label="Trigger"
        name="common-event-trigger"
        value={event.trigger}
        choices={TRIGGERS}
        help={
          event.trigger !== "manual" &&
          "This trigger has no effect. To start the event, use the Call Common Event command."
        }
        onChoose={(trigger) => edit("Change common event trigger", { trigger })}
      />
    </div>
  );
}

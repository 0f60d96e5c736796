import { GUI_ACTIONS, type GuiWidget, GuiWidgetSchema } from "@halvane/shared/model/gui";
import { type Ref, useMemo, useRef } from "react";
import { Button } from "../form/button";
import { ChoiceField } from "../form/choice-field";
import { NumberField } from "../form/number-field";
import { recordFaults } from "../form/record-faults";
import { TextField } from "../form/text-field";
import { useScrollMemory } from "../view-state/scroll-memory";
import { deleteWidget, editWidget } from "./layout-edits";

const ACTION_NAMES: Record<(typeof GUI_ACTIONS)[number], string> = {
  none: "None",
  close: "Close screen",
  confirm: "Confirm",
  cancel: "Cancel",
  "open-menu": "Open menu",
  save: "Save game",
  load: "Load game",
  "call-event": "Call common event",
};

const PICTURE_BINDING = 'For a picture, write "asset:" and its Identifier from the Asset Manager.';
const BAR_BINDING = "party.controlled.hp or .mp";
/** The bindings that the game supports. */
const BINDING_HELP: Readonly<Partial<Record<GuiWidget["type"], string>>> = {
  text: "party.controlled.name, .hp, .maxHp, .mp or .maxMp; party.currency",
  button: "Used in menus only.",
  "hp-bar": BAR_BINDING,
  "mp-bar": BAR_BINDING,
  list: "Filled by the game, in menus only.",
};

const TEXT_FIELDS = [
  { field: "text", label: "Text", edit: "Change GUI text" },
  {
    field: "binding",
    label: "Data binding",
    edit: "Change GUI binding",
    placeholder: "party.controlled.hp",
  },
] as const;

const BOX_FIELDS = [
  { field: "x", label: "X", edit: "Move GUI widget" },
  { field: "y", label: "Y", edit: "Move GUI widget" },
  { field: "width", label: "Width", edit: "Resize GUI widget", min: 1 },
  { field: "height", label: "Height", edit: "Resize GUI widget", min: 1 },
] as const;

interface WidgetFormProps {
  layoutId: string;
  widget: GuiWidget;
  nameField: Ref<HTMLInputElement>;
}

/** The properties of the selected widget. The scroll position is kept when another widget is selected. */
export function WidgetInspector({
  widget,
  ...form
}: Omit<WidgetFormProps, "widget"> & { widget: GuiWidget | undefined }) {
  const panel = useRef<HTMLElement>(null);
  useScrollMemory(panel, "widget properties");
  return (
    <aside ref={panel} className="gui-inspector side-panel stack">
      {widget ? (
        <WidgetForm key={widget.id} widget={widget} {...form} />
      ) : (
        <p className="muted">Select a widget to edit it.</p>
      )}
    </aside>
  );
}

function WidgetForm({ layoutId, widget, nameField }: WidgetFormProps) {
  const faults = useMemo(() => recordFaults(GuiWidgetSchema, widget), [widget]);
  const edit = (label: string, change: Partial<GuiWidget>) => editWidget(layoutId, widget.id, label, change);
  return (
    <div className="stack">
      <header>
        <span className="eyebrow">{widget.type}</span>
        <h3>{widget.name}</h3>
      </header>
      <TextField
        ref={nameField}
        label="Name"
        error={faults.get("name")}
        value={widget.name}
        onChange={(name) => edit("Rename GUI widget", { name })}
      />
      <div className="form-grid">
        {BOX_FIELDS.map(({ field, edit: label, ...input }) => (
          <NumberField
            key={field}
            {...input}
            asTyped
            step={1}
            error={faults.get(field)}
            value={widget[field]}
            onChange={(value) => edit(label, { [field]: value })}
          />
        ))}
      </div>
      {TEXT_FIELDS.map(({ field, edit: label, ...input }) => (
        <TextField
          key={field}
          {...input}
          help={field === "binding" && (BINDING_HELP[widget.type] ?? PICTURE_BINDING)}
          value={widget[field]}
          onChange={(text) => edit(label, { [field]: text })}
        />
      ))}
      <ChoiceField
        label="Action"
        help="This has no effect in the game."
        value={widget.action}
        choices={GUI_ACTIONS.map((action) => [action, ACTION_NAMES[action]] as const)}
        onChoose={(action) => edit("Change GUI action", { action })}
      />
      <Button look="danger" onClick={() => deleteWidget(layoutId, widget.id)}>
        Delete Widget
      </Button>
    </div>
  );
}

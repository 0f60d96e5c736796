import {
  createGuiLayoutFromTemplate,
  defaultWidgetStyle,
  type ScreenTemplate,
} from "@halvane/shared/gui/screen-templates";
import {
  type GuiLayout,
  type GuiWidget,
  GuiWidgetSchema,
  type GuiWidgetType,
} from "@halvane/shared/model/gui";
import { createId } from "@halvane/shared/model/record-ids";
import { applyChange, editRecord, withoutRecord } from "../store/edit-record";
import { useEditorStore } from "../store/editor-store";

const store = useEditorStore.getState;

/** Adds a screen with the project's resolution, empty unless there is a template. Returns its id. */
export function createLayout(template?: ScreenTemplate): string {
  const { resolution } = store().openedProject!.bundle.manifest.settings.display;
  const layout = (template && createGuiLayoutFromTemplate(template.screen, resolution)) ?? {
    schemaVersion: 1,
    id: createId("gui"),
    name: "Custom Screen",
    screen: "custom",
    ...resolution,
    widgets: [],
  };
  store().mutateBundle("Create GUI layout", ({ gui }) => {
    gui.push(layout);
  });
  return layout.id;
}

/** Selects a widget. Without an id, clears the selection. */
export function selectWidget(id = ""): void {
  store().setInspectorSelection({ type: "gui-widget", id });
}

function newWidget(type: GuiWidgetType, { screen }: GuiLayout): GuiWidget {
  const { visualTheme } = store().openedProject!.bundle;
  return GuiWidgetSchema.parse({
    id: createId("widget"),
    type,
    name: `New ${type}`,
    x: 24,
    y: 24,
    width: type === "text" ? 160 : 180,
    height: type === "panel" ? 90 : 36,
    text: type === "button" ? "Button" : type === "text" ? "Text" : "",
    ...defaultWidgetStyle(type, screen, visualTheme),
  });
}

export function addWidget(layout: GuiLayout, type: GuiWidgetType): void {
  const widget = newWidget(type, layout);
  editRecord("gui", layout.id, "Add GUI widget", ({ widgets }) => {
    widgets.push(widget);
  });
  selectWidget(widget.id);
}

export function editWidget(
  layoutId: string,
  widgetId: string,
  label: string,
  change: Partial<GuiWidget>,
  groupKey?: string,
): void {
  const apply = ({ widgets }: GuiLayout) => {
    const widget = widgets.find(({ id }) => id === widgetId);
    applyChange(widget, change);
  };
  editRecord("gui", layoutId, label, apply, groupKey);
}

export function deleteWidget(layoutId: string, widgetId: string): void {
  editRecord("gui", layoutId, "Delete GUI widget", (layout) => {
    layout.widgets = withoutRecord(layout.widgets, widgetId);
  });
  selectWidget();
}

import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createSampleProjectBundle } from "@halvane/shared/content/sample-game/sample-game";
import { visitCommands } from "@halvane/shared/events/visit-commands";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { produce } from "immer";
import type { ReactNode } from "react";
import { renderToStaticMarkup } from "react-dom/server";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { removeAsset } from "../../assets/catalog-edits";
import { DatabaseEditor } from "../../database/database-editor";
import { deleteRecord } from "../../database/list/record-actions";
import { CommandForm } from "../../events/form/command-form";
import { PageConditions } from "../../events/page-conditions";
import { deleteWidget } from "../../gui/layout-edits";
import { useMapEditor } from "../../map/map-editor-state";
import { EncountersSection } from "../../map/panel/encounters-section";
import { deleteSelection } from "../../project-tree/editing-actions";
import { DATABASE_CATEGORIES } from "../../store/database-categories";
import { useEditorStore } from "../../store/editor-store";
import { shownPage } from "../../view-state/edited-events";
import { SettingsControl } from "../settings/settings-control";
import { SETTINGS_SECTIONS } from "../settings/settings-sections";
import { issueNavigation } from "./issue-navigation";
import { remedyOf } from "./remedy";
import { removeReference } from "./remove-reference";

const store = useEditorStore.getState;
/** All errors, and the warnings about missing records. */
const errors = () =>
  store().validationIssues.filter(
    ({ id, severity }) => severity === "error" || id.startsWith("missing-record:"),
  );

/** Yields the deletion of each database record, map, event and layer. Pictures have their own test. */
function* deletions(bundle: ProjectBundle): Iterable<[id: string, recipe: (draft: ProjectBundle) => void]> {
  const { schemaVersion: _, ...lists } = bundle.database;
  for (const [list, records] of Object.entries(lists)) {
    for (const [index, { id }] of records.entries()) {
      yield [id, ({ database }) => void database[list as keyof typeof lists].splice(index, 1)];
    }
  }
  for (const [place, { id, events, layers }] of bundle.maps.entries()) {
    if (bundle.maps.length > 1) yield [id, ({ maps }) => void maps.splice(place, 1)];
    for (const [index, event] of events.entries()) {
      yield [event.id, ({ maps }) => void maps[place]!.events.splice(index, 1)];
    }
    if (layers.length === 1) continue;
    for (const [index, layer] of layers.entries()) {
      yield [layer.id, ({ maps }) => void maps[place]!.layers.splice(index, 1)];
    }
  }
}

const gift: EventCommand = { type: "giveItem", itemId: "item-potion", amount: 1 };
const withGift = createSmallProject();
withGift.commonEvents[0]!.commands.push(gift, {
  type: "showChoices",
  prompt: "",
  choices: [{ text: "Yes", commands: [gift] }],
});

const PROJECTS = {
  Blank: createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "blank" }),
  "a project whose common events give items": withGift,
  "the sample game": createSampleProjectBundle(),
};

it.each(Object.entries(PROJECTS))(
  "after any deletion in %s, each error can be removed or leads to a control that names the missing record",
  (_, bundle) => {
    for (const [deletedId, recipe] of deletions(bundle)) {
      const withSkill = produce(bundle, (draft) => {
        // Adds a skill, so that enemies still have one after another skill is deleted.
        draft.database.skills.push({ ...draft.database.skills[0]!, id: "skill-new" });
      });
      store().loadProject({ rootPath: "/willow", bundle: withSkill, recoveryAvailable: false });
      expect(errors(), deletedId).toEqual([]);
      store().mutateBundle("Delete", recipe);
      const deleted = store().openedProject!.bundle;
      let steps = 0;
      for (let remove = firstRemoval(); remove; remove = firstRemoval()) {
        const before = errors().length;
        remove();
        steps += 1;
        expect(errors().length, deletedId).toBeLessThan(before);
      }
      for (const issue of errors()) {
        issueNavigation(store().openedProject!.bundle, issue)!();
        expect(whatIsOnShow(issue), issue.location).toContain(`${deletedId} (missing)`);
      }
      for (; steps > 0; steps -= 1) store().undo();
      expect(store().openedProject!.bundle).toBe(deleted);
    }
  },
);

describe("with two records of the same id, as in merged projects,", () => {
  const twin = <Twin extends { name: string }>(record: Twin) => ({
    ...record,
    name: `${record.name}'s twin`,
  });

  beforeEach(() => {
    vi.stubGlobal("window", { confirm: () => true, halvane: { renewFocus() {} } });
    const bundle = createSmallProject();
    const { database, assets, gui, maps } = bundle;
    database.items.push(twin(database.items[0]!));
    assets.push(twin(assets[0]!));
    gui[0]!.widgets.push(twin(gui[0]!.widgets[0]!));
    maps[0]!.events.push(twin(maps[0]!.events[0]!));
    store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  });
  afterEach(() => vi.unstubAllGlobals());

  const twins = ({ assets, database, gui, maps, animations }: ProjectBundle) =>
    [assets, database.items, gui[0]!.widgets, maps[0]!.events, animations].map(({ length }) => length);

  it("Delete removes the visible one", () => {
    const { bundle } = store().openedProject!;
    const { database, assets, gui, maps } = bundle;
    const items = DATABASE_CATEGORIES.find(({ id }) => id === "items")!;
    const event = maps[0]!.events[0]!;
    deleteRecord(items, database.items[0]!);
    removeAsset(assets[0]!);
    deleteWidget(gui[0]!.id, gui[0]!.widgets[0]!.id);
    store().setInspectorSelection({ type: "event", mapId: maps[0]!.id, id: event.id });
    deleteSelection();
    const { bundle: after } = store().openedProject!;
    expect(twins(after)).toEqual(twins(createSmallProject()));
    expect(after.maps[0]!.events.at(-1)!.name).toBe(`${event.name}'s twin`);
  });

  it("an event can get a new id", () => {
    const { bundle } = store().openedProject!;
    const found = () => store().validationIssues.filter(({ id }) => id.startsWith("duplicate-event:"));
    remedyOf(bundle, found()[0]!)!.apply();
    expect(found()).toEqual([]);
    const [first, ...others] = store().openedProject!.bundle.maps[0]!.events;
    expect(first).toBe(bundle.maps[0]!.events[0]);
    expect(others.at(-1)).toMatchObject({ name: `${first!.name}'s twin`, x: first!.x });
  });
});

function firstRemoval() {
  const { bundle } = store().openedProject!;
  for (const issue of errors()) {
    const remove = removeReference(bundle, issue);
    if (remove) return remove;
  }
}

/** The controls of the tool that an issue has opened. */
function whatIsOnShow({ location }: ValidationIssue): string {
  const { openedProject, openTabs, activeTabId, inspectorSelection, activeMapId } = store();
  const { bundle } = openedProject!;
  const map = bundle.maps.find(({ id }) => id === activeMapId)!;
  switch (openTabs.find(({ id }) => id === activeTabId)!.kind) {
    case "database":
      return markup(<DatabaseEditor />);
    case "settings":
      return markup(
        Object.values(SETTINGS_SECTIONS)
          .flat(2)
          .map((field) => <SettingsControl key={field.path} field={field} />),
      );
    case "map":
      expect(location).toContain("Encounters");
      Object.assign(useMapEditor.getInitialState(), useMapEditor.getState());
      return markup(<EncountersSection map={map} />);
    case "common-events": {
      const { commands } = bundle.commonEvents.find(({ name }) => location.endsWith(name))!;
      return markup(<CommandForms {...{ bundle, commands }} />);
    }
    case "events": {
      const id = inspectorSelection && "id" in inspectorSelection ? inspectorSelection.id : undefined;
      const event = map.events.find((event) => event.id === id)!;
      return markup(<PageControls {...{ bundle, event }} pageIndex={shownPage(map.id, event.id)} />);
    }
    default:
      return "";
  }
}

/** Renders to a string. React then reads the store's initial state, so this sets it to the current state. */
function markup(node: ReactNode): string {
  Object.assign(useEditorStore.getInitialState(), store());
  return renderToStaticMarkup(node);
}

interface PageControlsProps {
  bundle: ProjectBundle;
  event: MapEvent;
  pageIndex: number;
}

function PageControls({ bundle, event, pageIndex }: PageControlsProps) {
  const page = event.pages[pageIndex]!;
  const place = { mapId: store().activeMapId!, eventId: event.id, pageIndex };
  return (
    <>
      <PageConditions {...{ bundle, event, page, place }} />
      <CommandForms {...{ bundle, commands: page.commands }} />
    </>
  );
}

function CommandForms({ bundle, commands }: { bundle: ProjectBundle; commands: readonly EventCommand[] }) {
  const ignore = () => {};
  const all: EventCommand[] = [];
  visitCommands(commands, (command) => all.push(command));
  return all.map((command, index) => (
    <CommandForm key={index} {...{ bundle, command }} depth={0} onCancel={ignore} onApply={ignore} />
  ));
}

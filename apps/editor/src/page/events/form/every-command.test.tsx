import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { COMMAND_FIELDS } from "@halvane/shared/fixtures/command-fields";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import {
  type CommandOfType,
  type EventCommand,
  EventCommandSchema,
  type EventCommandType,
} from "@halvane/shared/model/commands";
import { DEFAULT_PROJECT_OPTIONS, type ProjectCreationOptions } from "@halvane/shared/model/project-options";
import { collectFromCommands, type GameTextEntry } from "@halvane/shared/text/game-text";
import { validateProject } from "@halvane/shared/validation/validate-project";
import { isValidElement, type ReactNode } from "react";
import { renderToStaticMarkup } from "react-dom/server";
import { describe, expect, it } from "vitest";
import { findIndexFile, readProject } from "../../../host/project/read-project";
import { saveProject } from "../../../host/project/save-project";
import { Button } from "../../form/button";
import { ChoiceField } from "../../form/choice-field";
import { Checkbox, ColorInput } from "../../form/controls";
import { numberFrom } from "../../form/field-values";
import { NumberField } from "../../form/number-field";
import { SliderField } from "../../form/slider-field";
import { TextField } from "../../form/text-field";
import { commandLabels } from "../commands/command-labels";
import { commandLists, nameLookup } from "../commands/command-records";
import { newEvent } from "../event-records";
import { writeChoice } from "./choice-list";
import { ChoiceRows } from "./choice-rows";
import { CommandForm } from "./command-form";
import { build, fieldsOf, initialValues, newCommand } from "./command-forms";
import { type CommandFormValues, CommandRecordField, OnOffField } from "./form-field";

const project = createSmallProject();
const lists = commandLists(project);
const context = { settings: project.manifest.settings };
const TYPES = Object.keys(commandLabels) as EventCommandType[];

/** Optional fields of each command. The records named here and in `COMMAND_FIELDS` don't exist. */
const OPTIONAL_FIELDS: { [Type in EventCommandType]?: object } = {
  showText: { portraitAssetId: "some-id" },
  setEventLocation: { direction: "west" },
  eraseEvent: { eventId: "some-id" },
  setSelfSwitch: { eventId: "some-id" },
  useItem: { actorId: "some-id" },
  changeParallax: { assetId: "some-id" },
  changeMapTile: { collides: false },
  changeEquipment: { itemId: "some-id" },
  changeActorGraphic: { spriteAssetId: "some-id", portraitAssetId: "some-id" },
};

const stored = TYPES.map((type) => {
  const [given, filled] = COMMAND_FIELDS[type];
  return { type, ...given, ...filled, ...OPTIONAL_FIELDS[type] } as EventCommand;
});

/** Commands with records that no form can change. */
const WITHOUT_CONTROLS: EventCommandType[] = ["whileLoop"];

/** Fields with text that players don't see. */
const NEVER_SHOWN = /^comment text|abel name|pictureId|setVariable value$/;

describe.each(stored)("$type", (command) => {
  it("keeps its values in the form, and shows missing records", () => {
    expect(build(initialValues(command, lists, context), command)).toEqual(command);
    const form = renderToStaticMarkup(
      <CommandForm bundle={project} command={command} depth={0} onApply={() => {}} onCancel={() => {}} />,
    );
    expect(form).toContain(`<option value="${command.type}" selected="">`);
    const namesMissing =
      JSON.stringify(command).includes("some-id") && !WITHOUT_CONTROLS.includes(command.type);
    expect(form.includes("some-id (missing)")).toBe(namesMissing);
  });

  it("is reported when one of its records is missing", () => {
    const bundle = createSmallProject();
    const [page] = bundle.maps[0]!.events[0]!.pages;
    page!.commands = [command];
    const found = validateProject(bundle).some(({ message }) => message.includes("some-id"));
    expect(found).toBe(JSON.stringify(command).includes("some-id"));
  });

  it("offers its texts for translation", () => {
    const words = "Any words";
    for (const field of Object.keys(command)) {
      const worded = EventCommandSchema.safeParse({ ...command, [field]: words });
      if (!worded.success || NEVER_SHOWN.test(`${command.type} ${field}`)) continue;
      const texts: GameTextEntry[] = [];
      collectFromCommands([worded.data], "", texts, new Set());
      expect(texts, field).toContainEqual(expect.objectContaining({ source: words }));
    }
  });

  it("builds a valid command or none, whatever is typed", () => {
    for (const edited of [undefined, command]) {
      const start = edited ? initialValues(edited, lists, context) : newCommand(command.type, lists, context);
      for (const values of [start, ...[0, 1, 2, 3].map((round) => typeAnything(start, round, edited))]) {
        const built = build(values, edited);
        if (built) expect(EventCommandSchema.safeParse(built)).toEqual({ success: true, data: built });
      }
    }
  });
});

it("saves and reopens new commands of all types unchanged", async () => {
  const written = TYPES.map((type) => build(typeAnything(newCommand(type, lists, context), 1)));
  expect(written).not.toContain(undefined);
  const bundle = createSmallProject();
  bundle.maps[0]!.events[0]!.pages[0]!.commands = written as EventCommand[];
  const root = await mkdtemp(join(tmpdir(), "halvane-commands-"));
  try {
    await saveProject(root, bundle, { backup: false });
    const { bundle: reopened } = await readProject(findIndexFile(root));
    expect(reopened.maps).toEqual(bundle.maps);
  } finally {
    await rm(root, { recursive: true });
  }
});

/** Issues that can't be avoided in a new command. */
const UNAVOIDABLE = /removes the starting actor|No event shows picture/;

it.each<[project: string, options: Partial<ProjectCreationOptions>]>([
  ["Starter Assets", {}],
  ["Blank Action RPG", { template: "blank" }],
  ["a genre pack", { genrePackId: "sci-fi" }],
])("suggests valid new commands in a project from %s", (_project, options) => {
  const bundle = createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, ...options });
  const { settings } = bundle.manifest;
  const { actors, enemies } = bundle.database;
  const map = bundle.maps.find(({ id }) => id === settings.startingMapId)!;
  const foe = enemies.at(-1)!;
  const event = newEvent({ x: 7, y: 9 });
  const page = { ...event.pages[0]!, ...(foe.spriteAssetId && { spriteAssetId: foe.spriteAssetId }) };
  const known = commandLists(bundle);
  const begun = (type: EventCommandType) =>
    build(newCommand(type, known, { settings, home: { map, event, page } }));

  const earlier = new Set(validateProject(bundle).map(({ id }) => id));
  page.commands = TYPES.flatMap((type) => begun(type) ?? []);
  const maps = bundle.maps.with(bundle.maps.indexOf(map), {
    ...map,
    events: [...map.events, { ...event, pages: [page] }],
  });
  const found = validateProject({ ...bundle, maps }).filter(({ id }) => !earlier.has(id));
  expect(found.map(({ message }) => message).filter((message) => !UNAVOIDABLE.test(message))).toEqual([]);

  expect(begun("startBattle")).toMatchObject({ enemyIds: [foe.id] });
  expect(begun("nameInput")).toMatchObject({ actorId: settings.startingActorId });
  const joins = begun("addActor") as CommandOfType<"addActor">;
  expect(joins.actorId !== settings.startingActorId || actors.length === 1).toBe(true);
  const leads = begun("transferPlayer") as CommandOfType<"transferPlayer">;
  expect(leads.mapId !== map.id || maps.length === 1).toBe(true);
});

it.each([
  ["manual", true],
  ["aggressive", false],
] as const)(
  "says whether a party member with %s behavior follows without fighting: %s",
  (behavior, isSaid) => {
    const bundle = createSmallProject();
    const [actor] = bundle.database.actors;
    actor!.partyBehavior = behavior;
    const command: EventCommand = { type: "addActor", actorId: actor!.id };
    const shown = renderToStaticMarkup(
      <CommandForm bundle={bundle} command={command} depth={0} onApply={() => {}} onCancel={() => {}} />,
    );
    expect(shown.includes("without fighting")).toBe(isSaid);
  },
);

it.each([
  ["separate-arena", undefined, true],
  ["separate-arena", "some-picture", false],
  ["on-map", undefined, false],
] as const)(
  "says whether a battle (%s) on a map with the battle background %s has an empty arena: %s",
  (battleMode, battleBackgroundAssetId, isSaid) => {
    const bundle = createSmallProject();
    const map = { ...bundle.maps[0]!, battleBackgroundAssetId };
    const [event] = map.events;
    const shown = renderToStaticMarkup(
      <CommandForm
        bundle={bundle}
        home={{ map, event: event!, page: event!.pages[0]! }}
        command={{ type: "startBattle", enemyIds: [], battleMode }}
        depth={0}
        onApply={() => {}}
        onCancel={() => {}}
      />,
    );
    expect(shown.includes("arena is empty")).toBe(isSaid);
  },
);

const TEXTS = ["", "One\nTwo \n\n", " ".repeat(3), "long ".repeat(9000)];
const NUMBERS = ["", "3.4", "-1e30", "1e30"];

/** Changes each field of the form once. */
function typeAnything(start: CommandFormValues, round: number, edited?: EventCommand): CommandFormValues {
  let values = start;
  const set = (change: object) => {
    values = { ...values, ...change };
  };
  for (const { View } of fieldsOf(start.type)) {
    const shown = View?.({
      values,
      set,
      edited,
      lists,
      context,
      nameOf: nameLookup(lists),
      openNested: () => {},
    });
    for (const control of controlsIn(shown)) use(control, round);
  }
  return values;
}

interface Control {
  type: unknown;
  // biome-ignore lint/suspicious/noExplicitAny: the properties of any control
  props: any;
}

function controlsIn(node: ReactNode): Control[] {
  if (Array.isArray(node)) return node.flatMap(controlsIn);
  if (!isValidElement<{ children?: ReactNode }>(node)) return [];
  return [node, ...controlsIn(node.props.children)];
}

function use({ type, props }: Control, round: number): void {
  const pick = <T,>(choices: readonly T[]) => choices[round % choices.length];
  if (type === TextField) props.onChange(pick(TEXTS));
  if (type === ChoiceRows) props.onChange(writeChoice(props.list, 0, pick(TEXTS)!, props.newChoice));
  if (type === NumberField) props.onChange(numberFrom(pick(NUMBERS)!, props));
  if (type === ChoiceField) props.onChoose(pick(props.choices as [string, string][])?.[0]);
  if (type === CommandRecordField)
    props.onChoose(pick([props.none === undefined ? "x" : "", ...idsOf(props)]));
  if (type === OnOffField) props.onChange(round % 2 === 0);
  if (type === Checkbox) props.onChange(round % 2 === 0);
  if (type === SliderField) props.onChange(0.35);
  if (type === ColorInput) props.onPick("#12ab9f");
  if (type === Button && !props.disabled) props.onClick();
}

function idsOf({ records }: { records: { id: string }[] }): string[] {
  return records.map(({ id }) => id);
}

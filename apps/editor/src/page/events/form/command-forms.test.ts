import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { CommandOfType, EventCommand, EventCommandType } from "@halvane/shared/model/commands";
import type { ComponentProps, ReactElement } from "react";
import { expect, it } from "vitest";
import type { ChoiceField } from "../../form/choice-field";
import type { TextField } from "../../form/text-field";
import { commandLists, nameLookup } from "../commands/command-records";
import { writeChoice } from "./choice-list";
import { ChoiceRows } from "./choice-rows";
import { build, fieldsOf, newCommand } from "./command-forms";
import type { CommandContext } from "./form-field";

type ChoiceElement = ReactElement<ComponentProps<typeof ChoiceField<string>>>;

const project = createSmallProject();
const lists = commandLists(project);
const context = { settings: project.manifest.settings };
const noSwitches = { ...lists, switches: [] };

const branch = (name: string): EventCommand[] => [{ type: "comment", text: name }];
const asked: EventCommand = {
  type: "showChoices",
  prompt: "",
  choices: [
    { text: "Yes", commands: branch("P") },
    { text: "No", commands: branch("Q") },
  ],
};

it("updates an answer that repeats its choice, and no other texts", () => {
  const { writeRow, built } = openForm("showChoices");
  const answers = () =>
    (built() as CommandOfType<"showChoices">).choices.map(({ text, commands }) => [text, commands]);
  const answered = (text: string) => [text, [{ type: "showText", speaker: "", text: `Selected: ${text}` }]];
  writeRow(0, "Yse");
  writeRow(1, "No\nPerhaps ");
  expect(answers()).toEqual(["Yse", "No", "Perhaps"].map(answered));
  const again = openForm("showChoices", lists, built());
  again.writeRow(0, "");
  again.writeRow(0, "Yes");
  expect(again.built()).toMatchObject({ choices: [{ commands: answered("Yes")[1] }, {}, {}] });
  const others = openForm("showChoices", lists, asked);
  others.writeRow(0, "Gladly");
  expect(others.built()).toMatchObject({ choices: [{ text: "Gladly", commands: branch("P") }, {}] });
});

it("drops empty choices, unless they have commands", () => {
  const { writeRow, built } = openForm("showChoices", lists, asked);
  writeRow(1, "No\n \n");
  expect(built()).toEqual(asked);
  writeRow(1, "");
  expect(built()).toBeUndefined();
  const manyMore = Array.from({ length: 11 }, (_, index) => `${index}`);
  writeRow(1, ["No", ...manyMore].join("\n"));
  expect(built()).toBeUndefined();
  writeRow(2, "");
  expect(built()).toMatchObject({ choices: { length: 12 } });
});

it("edits the message of a branch, and keeps branches with more commands", () => {
  const condition = { type: "switch", switchId: "x", value: true } as const;
  const says = (text: string): EventCommand => ({ type: "showText", speaker: "Aya", text });
  const stored = (thenCommands: EventCommand[]): EventCommand => ({
    type: "conditional",
    condition,
    thenCommands,
    elseCommands: branch("else"),
  });
  const form = openForm("conditional", lists, stored([says("Wellcome!")]));
  form.type("Then show text", "Welcome!");
  expect(form.built()).toEqual(stored([says("Welcome!")]));
  form.type("Then show text", "");
  expect(form.built()).toEqual(stored([says("Condition matched.")]));
  const longer = stored([says("Welcome!"), ...branch("then")]);
  expect(openForm("conditional", lists, longer).isShown("Then show text")).toBe(false);
});

it("starts new commands with the project's first record, and refuses them without one", () => {
  const wanted = { type: "setSwitch", switchId: project.database.switches[0]!.id, value: true };
  expect(build(newCommand("setSwitch", lists, context))).toEqual(wanted);
  for (const type of ["setSwitch", "conditional", "whileLoop"] as const) {
    expect(build(newCommand(type, noSwitches, context))).toBeUndefined();
  }
  expect(build(newCommand("showText", lists, context))).toBeUndefined();
});

/** Opens the form of a command. Its fields are found by their labels. */
function openForm(
  type: EventCommandType,
  known = lists,
  edited?: EventCommand,
  home?: CommandContext["home"],
) {
  const context = { settings: project.manifest.settings, home };
  let values = newCommand(type, known, context, edited);
  const set = (change: object) => {
    values = { ...values, ...change };
  };
  const viewsIn = () => {
    const props = {
      values,
      set,
      lists: known,
      context,
      edited,
      nameOf: nameLookup(known),
      openNested: () => {},
    };
    return fieldsOf(type).map(({ View }) => View?.(props) as ChoiceElement);
  };
  const fieldIn = (label: string): ChoiceElement["props"] | undefined =>
    viewsIn().find((field) => field?.props.label === label)?.props;
  const choiceIn = (label: string) => fieldIn(label)!;
  return {
    set,
    choiceIn,
    isShown: (label: string) => fieldIn(label) !== undefined,
    type: (label: string, text: string) =>
      (fieldIn(label) as unknown as ComponentProps<typeof TextField>).onChange(text),
    choose: (label: string, choice: string) => choiceIn(label).onChoose(choice),
    writeRow(row: number, text: string) {
      const { list, newChoice, onChange } = viewsIn().find(({ type }) => type === ChoiceRows)!
        .props as unknown as ComponentProps<typeof ChoiceRows>;
      onChange(writeChoice(list, row, text, newChoice));
    },
    built: () => build(values, edited),
  };
}

it("only offers operations that the variable's type supports", () => {
  const { set, choiceIn, choose, built } = openForm("setVariable");
  expect(built()).toMatchObject({ operation: "set", value: 0 });
  choose("Operation", "add");
  expect(choiceIn("Value kind").choices.map(([kind]) => kind)).toEqual(["number"]);
  choose("Operation", "divide");
  expect(built()).toBeUndefined();
  set({ value: 2 });
  expect(built()).toMatchObject({ operation: "divide", value: 2 });
  const home = lists.variables.find(({ type }) => type !== "number")!;
  set({ variableId: home.id });
  expect(choiceIn("Operation")).toMatchObject({
    choices: [
      ["set", "Set"],
      ["divide", "Divide"],
    ],
  });
  choose("Operation", "set");
  expect(choiceIn("Operation").choices).toEqual([["set", "Set"]]);
});

it("keeps typed values while the author tries other options", () => {
  const { set, choiceIn, choose, built } = openForm("setVariable");
  choose("Value kind", "string");
  set({ value: "Oakham" });
  choose("Operation", "add");
  expect(choiceIn("Value kind").error).toBe('"Add" needs a number.');
  expect(built()).toBeUndefined();
  choose("Operation", "set");
  choose("Value kind", "boolean");
  choose("Value kind", "string");
  const [variable] = lists.variables;
  expect(built()).toEqual({
    type: "setVariable",
    variableId: variable!.id,
    operation: "set",
    value: "Oakham",
  });

  const equipment = openForm("changeEquipment");
  const { id, equipSlotId } = lists.items.find((item) => item.equipSlotId)!;
  const other = lists.equipSlots.find((slot) => slot.id !== equipSlotId)!;
  equipment.choose("Slot", equipSlotId!);
  equipment.choose("Item", id);
  equipment.choose("Slot", other.id);
  expect(equipment.built()).not.toHaveProperty("itemId");
  equipment.choose("Slot", equipSlotId!);
  expect(equipment.built()).toMatchObject({ slotId: equipSlotId, itemId: id });
});

it("sets a variable to a value of its type", () => {
  const [count] = lists.variables;
  const home = { ...count!, id: "home", type: "string", defaultValue: "" } as const;
  const { choose, built } = openForm("setVariable", { ...lists, variables: [home, count!] });
  expect(built()).toMatchObject({ variableId: "home", value: "" });
  choose("Variable", count!.id);
  expect(built()).toMatchObject({ variableId: count!.id, value: 0 });
});

it("keeps both target fields of a move command in sync", () => {
  const { choiceIn, choose, built } = openForm("setMoveRoute");
  const [first, second] = lists.events;
  const event = (eventId: string) => ({ target: { kind: "event", eventId } });
  expect(choiceIn("Event").value).toBe("");
  expect(built()).toMatchObject({ target: { kind: "this-event" } });
  choose("Event", second!.id);
  expect(choiceIn("Moves").value).toBe("event");
  expect(built()).toMatchObject(event(second!.id));
  choose("Moves", "player");
  expect(choiceIn("Event").value).toBe("");
  choose("Moves", "event");
  expect(built()).toMatchObject(event(second!.id));
  choose("Event", "");
  expect(choiceIn("Moves").value).toBe("this-event");
  choose("Moves", "event");
  expect(choiceIn("Event").value).toBe(first!.id);
  expect(built()).toMatchObject(event(first!.id));
});

it("suggests the cell of the chosen event, unless the author has entered another one", () => {
  const [map] = project.maps;
  const [elder, well] = map!.events;
  const home = { map: map!, event: elder!, page: elder!.pages[0]! };
  const { set, choose, built } = openForm("setEventLocation", lists, undefined, home);
  choose("Event", well!.id);
  expect(built()).toMatchObject({ x: well!.x, y: well!.y });
  set({ x: 0 });
  choose("Event", elder!.id);
  expect(built()).toMatchObject({ x: 0, y: well!.y });
});

it("lists the events of the command's own map first", () => {
  const home = project.maps.findLast(({ events }) => events.length > 0)!;
  expect(home).not.toBe(project.maps[0]);
  expect(commandLists(project, home).events[0]!.id).toBe(home.events[0]!.id);
});

it("breaks long paragraphs at spaces or between Chinese characters, and loses no text", () => {
  const paragraph = "It was a dark and stormy night. ".repeat(20).trim();
  const chinese = "很久很久以前。".repeat(40);
  const { type, built } = openForm("scrollingText");
  type("Lines", `${paragraph}\n\n${chinese}\n`);
  const { lines } = built() as CommandOfType<"scrollingText">;
  const blank = lines.indexOf("");
  expect(lines.slice(0, blank).join(" ")).toBe(paragraph);
  const chineseLines = lines.slice(blank + 1);
  expect(chineseLines.join("")).toBe(chinese);
  expect(Math.max(...chineseLines.map((line) => line.length))).toBeLessThanOrEqual(36);
  expect(chineseLines.filter((line) => line.startsWith("。"))).toEqual([]);
});

it.each([
  ["scrollingText", "Lines", "line\n".repeat(201), "line\n".repeat(200)],
  ["showText", "Dialogue text", "a".repeat(10_001), "a".repeat(10_000)],
  ["conditional", "Then show text", "a".repeat(10_001), "a".repeat(10_000)],
] as const)(
  "refuses a text of %s that is too long instead of cutting it",
  (command, label, tooLong, longest) => {
    const { type, built } = openForm(command);
    type(label, tooLong);
    expect(built()).toBeUndefined();
    type(label, longest);
    expect(built()).toBeDefined();
  },
);

it("suggests the schema's default numbers", () => {
  const begunWith = (type: EventCommandType) => newCommand(type, lists, context);
  expect(begunWith("nameInput")).toMatchObject({ maximumLength: 12 });
  expect(begunWith("showPicture")).toMatchObject({ x: 0.5, y: 0.5 });
  expect(begunWith("playBgs")).toMatchObject({ volume: 0.4, fadeInMs: 0 });
});

it("starts with a sound from the matching category", () => {
  const [example] = lists.sounds;
  const sounds = (["music", "ambience", "sounds"] as const).map((category) => ({
    ...example!,
    id: category,
    category,
  }));
  const begunWith = (type: EventCommandType, known = sounds) =>
    newCommand(type, { ...lists, sounds: known }, context).assetId;
  expect(begunWith("playBgm")).toBe("music");
  expect(begunWith("playBgs")).toBe("ambience");
  expect(begunWith("playSound")).toBe("sounds");
  expect(begunWith("playSound", sounds.slice(0, 1))).toBe("music");
});

it("restores the edited command when the author switches back to its type", () => {
  const condition = { type: "gold", operator: ">", amount: 5 } as const;
  const edited: EventCommand[] = [
    { type: "conditional", condition, thenCommands: branch("then"), elseCommands: branch("else") },
    { type: "whileLoop", condition, commands: branch("body"), maximumIterations: 1000 },
    { type: "openShop", title: "Herbs", itemIds: ["a", "b", "c"] },
    { type: "showText", speaker: "Aya", text: "You look tired." },
  ];
  for (const command of edited) {
    expect(build(newCommand(command.type, lists, context, command), command)).toEqual(command);
  }
});

it("lists the chosen item once, first in the shop", () => {
  const shop: EventCommand = { type: "openShop", title: "Shop", itemIds: ["a", "b", "a"] };
  expect(build({ ...shop }, shop)).toMatchObject({ itemIds: ["a", "b"] });
  expect(build({ ...shop, itemIds: ["b", "b", "a"], title: "" }, shop)).toEqual({
    ...shop,
    itemIds: ["b", "a"],
  });
});

it("refers to the command's own event until a different one is chosen", () => {
  expect(build(newCommand("eraseEvent", lists, context))).toEqual({ type: "eraseEvent" });
  expect(build(newCommand("setSelfSwitch", lists, context))).toEqual({
    type: "setSelfSwitch",
    key: "A",
    value: true,
  });
});

it("scales large pictures to the screen until the author changes the scale", () => {
  const { resolution } = project.manifest.settings.display;
  const sized = (id: string, size: number) => ({
    ...lists.images[0]!,
    id,
    metadata: { width: resolution.width * size, height: resolution.height },
  });
  const images = [sized("small", 0.5), sized("photo", 4), sized("wide", 2)];
  const { choose, set, built } = openForm("showPicture", { ...lists, images });
  expect(built()).toMatchObject({ assetId: "small", scale: 1 });
  choose("Image", "photo");
  expect(built()).toMatchObject({ assetId: "photo", scale: 0.25 });
  set({ scale: 2 });
  choose("Image", "wide");
  expect(built()).toMatchObject({ assetId: "wide", scale: 2 });
});

it("moves a picture from the place and scale that it was shown with", () => {
  const [map] = project.maps;
  const [event] = map!.events;
  const place = { pictureId: "title", x: 0.25, y: 0.5, scale: 0.334 };
  const shown = { ...build(newCommand("showPicture", lists, context))!, ...place } as EventCommand;
  const answered: EventCommand = { ...asked, choices: [{ text: "Yes", commands: [shown] }] };
  const page = { ...event!.pages[0]!, commands: [answered, ...branch("after")] };
  const home = { map: map!, event: event!, page };
  expect(build(newCommand("movePicture", lists, { ...context, home }))).toMatchObject(place);
});

it("erases the picture that the page still shows", () => {
  const [map] = project.maps;
  const [event] = map!.events;
  const shown = ["sky", "tower"].map(
    (pictureId) => ({ ...build(newCommand("showPicture", lists, context))!, pictureId }) as EventCommand,
  );
  const erased = (commands: EventCommand[]) => {
    const home = { map: map!, event: event!, page: { ...event!.pages[0]!, commands } };
    return build(newCommand("erasePicture", lists, { ...context, home }));
  };
  expect(erased(shown)).toEqual({ type: "erasePicture", pictureId: "tower" });
  expect(erased([...shown, erased(shown)!])).toEqual({ type: "erasePicture", pictureId: "sky" });
});

it("suggests the actor who looks like the event as the new party member", () => {
  const [map] = project.maps;
  const [event] = map!.events;
  const [hero] = lists.actors;
  const actors = [hero!, { ...hero!, id: "next" }, { ...hero!, id: "shown", spriteAssetId: "asset-shown" }];
  const page = { ...event!.pages[0]!, spriteAssetId: "asset-shown" };
  const home = { map: map!, event: event!, page };
  const begunOn = (onPage: typeof page) =>
    build(newCommand("addActor", { ...lists, actors }, { ...context, home: { ...home, page: onPage } }));
  expect(begunOn(page)).toEqual({ type: "addActor", actorId: "shown", leavesPlace: true });
  expect(begunOn({ ...page, spriteAssetId: "other" })).toEqual({ type: "addActor", actorId: "next" });
});

it.each([
  ["changeSkills", { learn: true }],
  ["changeStatusEffect", { apply: true }],
] as const)("adds rather than removes by default in a new %s", (type, given) => {
  expect(build(newCommand(type, lists, context))).toMatchObject(given);
});

it("never repeats a loop more often than typed", () => {
  const loop = newCommand("loop", lists, context);
  expect(build({ ...loop, maximumIterations: 7.8 })).toMatchObject({ maximumIterations: 7 });
});

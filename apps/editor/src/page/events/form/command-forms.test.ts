import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventChoice, EventCommand, EventCommandType } from "@halvane/shared/model/commands";
import type { ComponentProps, ReactElement } from "react";
import { expect, it } from "vitest";
import type { ChoiceField } from "../../form/choice-field";
import { commandLists, nameLookup } from "../commands/command-records";
import { keepBranches } from "./branch-fields";
import { build, chooseDefaultId, fieldsOf } from "./command-forms";

type ChoiceElement = ReactElement<ComponentProps<typeof ChoiceField<string>>>;

const project = createSmallProject();
const lists = commandLists(project);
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

it.each([
  ["moved", ["No", "Yes"], ["Q", "P"]],
  ["renamed", ["Gladly", "No"], ["P", "Q"]],
  ["one more", ["Yes", "No", "Perhaps"], ["P", "Q", ""]],
  ["renamed where another moved to", ["No", "Never"], ["Q", ""]],
  ["the first taken out", ["No"], ["Q"]],
])("keeps the commands of choices that are %s", (_, texts, branches) => {
  const nameOf = ({ commands: [first] }: EventChoice) => (first?.type === "comment" ? first.text : "");
  expect(keepBranches(texts, asked).map(nameOf)).toEqual(branches);
});

it("begins with the project's first record, and refuses to do without one", () => {
  const wanted = { type: "setSwitch", switchId: project.database.switches[0]!.id, value: false };
  expect(build(chooseDefaultId("setSwitch", lists))).toEqual(wanted);
  for (const type of ["setSwitch", "conditional", "whileLoop"] as const) {
    expect(build(chooseDefaultId(type, noSwitches))).toBeUndefined();
  }
  expect(build(chooseDefaultId("showText", lists))).toBeUndefined();
});

it("offers only what the game can do with a variable", () => {
  let values = chooseDefaultId("setVariable", lists);
  const set = (change: object) => {
    values = { ...values, ...change };
  };
  const choiceIn = (label: string): ChoiceElement["props"] => {
    const props = { values, set, lists, edited: undefined, nameOf: nameLookup(lists), openNested: () => {} };
    const shown = fieldsOf("setVariable").map(({ View }) => View?.(props) as ChoiceElement);
    return shown.find((field) => field.props.label === label)!.props;
  };
  choiceIn("Value kind").onChoose("string");
  choiceIn("Operation").onChoose("add");
  expect(values).toMatchObject({ operation: "add", value: 0 });
  expect(choiceIn("Value kind").choices.map(([kind]) => kind)).toEqual(["number"]);
  choiceIn("Operation").onChoose("divide");
  expect(build(values)).toBeUndefined();
  set({ value: 2 });
  expect(build(values)).toMatchObject({ operation: "divide", value: 2 });
  const home = lists.variables.find(({ type }) => type !== "number")!;
  set({ variableId: home.id });
  expect(choiceIn("Operation")).toMatchObject({
    choices: [
      ["set", "Set"],
      ["divide", "Divide"],
    ],
  });
  choiceIn("Operation").onChoose("set");
  expect(choiceIn("Operation").choices).toEqual([["set", "Set"]]);
});

it("begins with a sound of the kind that the command is made for", () => {
  const [example] = lists.sounds;
  const sounds = (["music", "ambience", "sounds"] as const).map((category) => ({
    ...example!,
    id: category,
    category,
  }));
  const begunWith = (type: EventCommandType, known = sounds) =>
    chooseDefaultId(type, { ...lists, sounds: known }).assetId;
  expect(begunWith("playBgm")).toBe("music");
  expect(begunWith("playBgs")).toBe("ambience");
  expect(begunWith("playSound")).toBe("sounds");
  expect(begunWith("playSound", sounds.slice(0, 1))).toBe("music");
});

it("keeps what no form shows when the author leaves a command's kind and comes back", () => {
  const condition = { type: "gold", operator: ">", amount: 5 } as const;
  const edited: EventCommand[] = [
    { type: "conditional", condition, thenCommands: branch("then"), elseCommands: branch("else") },
    { type: "whileLoop", condition, commands: branch("body"), maximumIterations: 10 },
    { type: "openShop", title: "Shop", itemIds: [lists.items[0]!.id, "b", "c"] },
  ];
  for (const command of edited) {
    expect(build(chooseDefaultId(command.type, lists, command), command)).toEqual(command);
  }
});

it("sells the chosen item once, before the others", () => {
  const shop: EventCommand = { type: "openShop", title: "Shop", itemIds: ["a", "b", "a"] };
  expect(build({ ...shop }, shop)).toMatchObject({ itemIds: ["a", "b"] });
  expect(build({ ...shop, itemIds: ["b", "b", "a"], title: "" }, shop)).toEqual({
    ...shop,
    itemIds: ["b", "a"],
  });
});

it("means the event that runs it until the author names another", () => {
  expect(build(chooseDefaultId("eraseEvent", lists))).toEqual({ type: "eraseEvent" });
  expect(build(chooseDefaultId("setSelfSwitch", lists))).toEqual({
    type: "setSelfSwitch",
    key: "A",
    value: false,
  });
});

it("never runs a loop more often than was typed", () => {
  const loop = chooseDefaultId("loop", lists);
  expect(build({ ...loop, maximumIterations: 7.8 })).toMatchObject({ maximumIterations: 7 });
});

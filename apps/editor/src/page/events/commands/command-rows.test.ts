import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { flattenCommands } from "./command-rows";

const say = (text: string): EventCommand => ({ type: "showText", speaker: "", text });
const condition = { type: "gold", operator: ">", amount: 1 } as const;

it("flattens nested commands into lines with markers", () => {
  const rows = flattenCommands([
    say("Hello"),
    { type: "conditional", condition, thenCommands: [say("Rich")], elseCommands: [say("Poor")] },
    {
      type: "showChoices",
      prompt: "Stay?",
      choices: [
        { text: "Yes", commands: [say("Good")] },
        { text: "No", commands: [] },
      ],
    },
    {
      type: "loop",
      maximumIterations: 2,
      commands: [{ type: "whileLoop", condition, commands: [], maximumIterations: 1 }],
    },
    { type: "conditional", condition, thenCommands: [], elseCommands: [] },
  ]);
  expect(rows.map(({ depth, path, label }) => `${depth} | ${path.join(".")} | ${label}`)).toEqual([
    "0 | 0 | Hello",
    "0 | 1 | If gold condition is true",
    "1 | 1.then.0 | Rich",
    "0 | 1.Else | Else",
    "1 | 1.else.0 | Poor",
    "0 | 1.End | End",
    "0 | 2 | Stay? (2 choices)",
    "0 | 2.When “Yes” | When “Yes”",
    "1 | 2.choice.0.0 | Good",
    "0 | 2.When “No” | When “No”",
    "0 | 2.End choices | End choices",
    "0 | 3 | Repeat up to 2 times",
    "1 | 3.body.0 | While … · 0 commands",
    "1 | 3.body.0.End loop | End loop",
    "0 | 3.End loop | End loop",
    "0 | 4 | If gold condition is true",
    "0 | 4.End | End",
  ]);
});

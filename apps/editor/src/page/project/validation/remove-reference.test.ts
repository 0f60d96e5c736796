import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import { removeReference } from "./remove-reference";

const store = useEditorStore.getState;
const say = (text: string): EventCommand => ({ type: "showText", speaker: "", text });

it("keeps the branch that the game would play without the record, and reports removed commands", () => {
  const bundle = createSmallProject();
  const [page] = bundle.maps[0]!.events[0]!.pages;
  const open = [say("It turns."), { type: "giveItem", itemId: "key", amount: 1 }];
  page!.commands = [
    say("A door."),
    {
      type: "conditional",
      condition: { type: "item", itemId: "key", minimum: 1 },
      thenCommands: open as EventCommand[],
      elseCommands: [say("Locked.")],
    },
  ];
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const before = store().openedProject!.bundle;
  const missing = store().validationIssues.filter(({ message }) => message.includes('"key"'));
  expect(missing.length).toBeGreaterThan(0);

  removeReference(before, missing[0]!)!();
  const { pages } = store().openedProject!.bundle.maps[0]!.events[0]!;
  expect(pages[0]!.commands).toEqual([say("A door."), say("Locked.")]);
  expect(store().output.at(-1)?.message).toContain(
    'Also removed 3 event commands that needed the missing record, from "Elder".',
  );
  store().undo();
  expect(store().openedProject!.bundle).toBe(before);
});

it("removes a resistance to a deleted element, but not the skill's element, which its form can change", () => {
  const bundle = createSmallProject();
  bundle.database.skills[0]!.element = "salt";
  bundle.database.enemies[0]!.elementRates = { fire: 2, salt: 0.5 };
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const missing = store().validationIssues.filter(({ message }) => message.includes('"salt"'));
  const [removal, ...others] = missing.flatMap(
    (issue) => removeReference(store().openedProject!.bundle, issue) ?? [],
  );
  expect([missing.length, others]).toEqual([2, []]);
  removal!();
  expect(store().openedProject!.bundle.database.enemies[0]!.elementRates).toEqual({ fire: 2 });
});

import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { EventCommand } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { copyOfEvent } from "./event-records";
import { renameEvent } from "./rename-event";

it("renames the speaker of a copied event's own messages, and no others", () => {
  const bundle = createSmallProject();
  const [village] = bundle.maps;
  const [elder] = village!.events;
  const says = (...speakers: string[]): EventCommand[] =>
    speakers.map((speaker) => ({ type: "showText", speaker, text: "Hello" }));
  elder!.pages[0]!.commands = says(elder!.name, "", "Toren");
  const copy = copyOfEvent(elder!, village!);
  village!.events.push(copy);
  useEditorStore.getState().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });

  renameEvent(village!.id, copy.id, "Mara");
  const { events } = useEditorStore.getState().openedProject!.bundle.maps[0]!;
  const saidBy = (id: string) => events.find((event) => event.id === id)!.pages[0]!.commands;
  expect(saidBy(copy.id)).toEqual(says("Mara", "", "Toren"));
  expect(saidBy(elder!.id)).toEqual(says(elder!.name, "", "Toren"));
});

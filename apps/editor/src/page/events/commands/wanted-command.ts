import type { EventCommand } from "@halvane/shared/model/commands";
import { create } from "zustand";

/** A command to which another tool leads the author: the list that has it, once it is shown, goes there. */
export const useWantedCommand = create<{ command: EventCommand | null }>()(() => ({ command: null }));

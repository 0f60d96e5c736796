import type { EventCommand } from "@halvane/shared/model/commands";
import { create } from "zustand";

/** The command that another tool wants to show. A command list that contains this command selects it. */
export const useWantedCommand = create<{ command: EventCommand | null }>()(() => ({ command: null }));

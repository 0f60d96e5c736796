import type { EventCommand } from "@halvane/shared/model/commands";
import { create } from "zustand";

/** The command that another tool wants to show. The command list that contains it selects it when it opens. */
export const useWantedCommand = create<{ command: EventCommand | null }>()(() => ({ command: null }));

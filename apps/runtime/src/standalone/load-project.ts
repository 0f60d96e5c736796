import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { z } from "zod";
import { parseProject } from "../core/parse-project";
import { t } from "../core/runtime-text";
import { CONFIG_URL, requestFile } from "./first-requests";

const RuntimeConfigSchema = z.object({
  projectUrl: z.string().min(1),
  debug: z.boolean().default(false),
});

export interface LoadedProject {
  bundle: ProjectBundle;
  debug: boolean;
}

/** Reads the game that lies beside the page. Fails with a sentence for the player. */
export async function loadProject(): Promise<LoadedProject> {
  const { projectUrl, debug } = parsed(RuntimeConfigSchema.parse, await request(CONFIG_URL));
  return { bundle: parsed(parseProject, await request(projectUrl)), debug };
}

async function request(url: string): Promise<unknown> {
  const response = await requestFile(url).catch((error: unknown) => {
    throw invalidProject(error);
  });
  if (!response.ok) {
    throw new Error(
      t("fatal.projectRequestFailed", "Project data request failed with status {status}.", {
        status: response.status,
      }),
    );
  }
  return response.json().catch((error: unknown) => {
    throw invalidProject(error);
  });
}

function parsed<Result>(parse: (data: unknown) => Result, data: unknown): Result {
  try {
    return parse(data);
  } catch (error) {
    throw invalidProject(error);
  }
}

function invalidProject(cause: unknown): Error {
  return new Error(t("fatal.invalidProject", "The project data is missing or invalid."), { cause });
}

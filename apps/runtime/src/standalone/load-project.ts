import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { z } from "zod";
import { t } from "../core/runtime-text";

const CONFIG_URL = "./runtime-config.json";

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
  const { projectUrl, debug } = parsed(RuntimeConfigSchema, await request(CONFIG_URL));
  return { bundle: parsed(ProjectBundleSchema, await request(projectUrl)), debug };
}

async function request(url: string): Promise<unknown> {
  // A new build of the game must not meet the old one's data.
  const response = await fetch(url, { cache: "no-cache" }).catch((error: unknown) => {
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

function parsed<Schema extends z.ZodType>(schema: Schema, data: unknown): z.infer<Schema> {
  const result = schema.safeParse(data);
  if (result.success) return result.data;
  throw invalidProject(result.error);
}

function invalidProject(cause: unknown): Error {
  return new Error(t("fatal.invalidProject", "The project data is missing or invalid."), { cause });
}

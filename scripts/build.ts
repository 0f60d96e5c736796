import { createHash } from "node:crypto";
import { existsSync } from "node:fs";
import { mkdir, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { dirname, join, normalize, relative, sep } from "node:path";
import { stripVTControlCharacters } from "node:util";
import type { Plugin } from "vite";
import { retryWhileHeld } from "../apps/editor/resources/game-shell/retry-while-held.mjs";
import { explainSystemError } from "../apps/editor/src/host/files/system-error";
import { Failure } from "./failure";
import { oneAtATime } from "./one-at-a-time.mjs";
import { packageFailure } from "./package-failure.mjs";
import { ROOT_FOLDER } from "./root-folder";

interface BuildStep {
  name: string;
  config: string;
  modes?: string[];
  /** If any of these files or folders changes, the step runs again. */
  inputs: string[];
  output: string;
}

const EVERY_STEP_INPUTS = [
  "package-lock.json",
  "scripts/build.ts",
  "scripts/ship-font-licenses.ts",
  "scripts/ship-library-licenses.ts",
];

const BUILD_STEPS: BuildStep[] = [
  {
    name: "desktop runtime",
    config: "packages/desktop-runtime/vite.config.ts",
    modes: ["page", "node"],
    inputs: [
      "packages/desktop-runtime/src",
      "packages/desktop-runtime/public",
      "packages/shared/src/model/sliced-work.ts",
      "packages/shared/src/packing",
    ],
    output: "packages/desktop-runtime/dist",
  },
  {
    name: "editor host",
    config: "apps/editor/vite.host.config.ts",
    inputs: [
      "apps/editor/src/host",
      "apps/editor/src/bridge",
      "apps/editor/resources",
      "apps/runtime/src",
      "packages/shared/src",
      "packages/desktop-runtime/src/browser/refused-namespaces.ts",
    ],
    output: "apps/editor/dist/host",
  },
  {
    name: "editor bridge",
    config: "apps/editor/vite.bridge.config.ts",
    inputs: ["apps/editor/src/bridge"],
    output: "apps/editor/dist/bridge",
  },
  {
    name: "editor page",
    config: "apps/editor/vite.page.config.ts",
    inputs: [
      "apps/editor/src/page",
      "apps/editor/src/bridge",
      "apps/runtime/src",
      "packages/shared/src",
      "package.json",
    ],
    output: "apps/editor/dist/page",
  },
  {
    name: "game runtime",
    config: "apps/runtime/vite.config.ts",
    inputs: ["apps/runtime/src", "apps/runtime/index.html", "packages/shared/src"],
    output: "apps/runtime/dist",
  },
];

/**
 * Fails a build that uses a file outside the step's inputs, because changes to that file wouldn't trigger a rebuild.
 */
function onlyKnownInputs({ inputs }: BuildStep): Plugin {
  const known = [...inputs, "node_modules"].map((input) => join(ROOT_FOLDER, input));
  const isKnown = (file: string) => known.some((input) => file === input || file.startsWith(input + sep));
  return {
    name: "only-known-inputs",
    moduleParsed({ id }) {
      const file = normalize(id.replace(/[?#].*$/, ""));
      if (!file.startsWith(ROOT_FOLDER + sep) || isKnown(file)) return;
      this.error(`expected ${relative(ROOT_FOLDER, file)} among the step's inputs in scripts/build.ts`);
    },
  };
}

async function listFiles(path: string): Promise<string[]> {
  const entries = await readdir(path, { withFileTypes: true }).catch(() => undefined);
  if (!entries) return existsSync(path) ? [path] : [];
  const nested = await Promise.all(entries.map((entry) => listFiles(join(path, entry.name))));
  return nested.flat();
}

async function fingerprint(step: BuildStep): Promise<string> {
  const inputs = [...EVERY_STEP_INPUTS, ...step.inputs, step.config];
  const files = (await Promise.all(inputs.map((input) => listFiles(join(ROOT_FOLDER, input)))))
    .flat()
    .filter((file) => !/\.test\.tsx?$/.test(file))
    .sort();
  const contents = await Promise.all(files.map((file) => readFile(file)));
  const hash = createHash("sha256");
  files.forEach((file, index) => {
    hash.update(`${relative(ROOT_FOLDER, file)}\0`).update(contents[index] as Buffer);
  });
  return hash.digest("hex");
}

/** Builds next to the old output and then swaps the two, so that the old output still works if the build fails. */
async function runStep(step: BuildStep): Promise<void> {
  const output = join(ROOT_FOLDER, step.output);
  const fresh = `${output}.new`;
  const old = `${output}.old`;
  const clear = async () => {
    for (const folder of [fresh, old])
      await retryWhileHeld(() => rm(folder, { recursive: true, force: true }));
  };
  // Imported only if needed: loading Vite takes longer than checking that nothing has changed.
  const { build: viteBuild } = await import("vite");
  // Deletes what an interrupted build left behind.
  await clear();
  try {
    for (const mode of step.modes ?? ["production"]) {
      await viteBuild({
        configFile: join(ROOT_FOLDER, step.config),
        mode,
        logLevel: "silent",
        plugins: [onlyKnownInputs(step)],
        build: { outDir: fresh, emptyOutDir: false },
      });
    }
    if (existsSync(output)) await retryWhileHeld(() => rename(output, old));
    await retryWhileHeld(() => rename(fresh, output));
  } finally {
    await clear();
  }
}

/** Returns the message and position of a build error, without code frames and headings. */
function errorLine(error: unknown): string {
  const text = stripVTControlCharacters(error instanceof Error ? error.message : String(error));
  const lines = text.split("\n").map((line) => line.trim());
  const meaningful = lines.filter((line) => line !== "" && !/Build failed|^at /.test(line));
  const reason = meaningful.find((line) => /could not|cannot|failed to|expected|error/i.test(line));
  const place = /╭─+\[ (.+?) \]/.exec(text)?.[1];
  return [reason ?? meaningful[0] ?? text, ...(place ? [`(${place})`] : [])].join(" ");
}

async function buildIfChanged(step: BuildStep): Promise<void> {
  const stamp = join(ROOT_FOLDER, ".cache/build", step.output.replaceAll("/", "-"));
  const current = await fingerprint(step);
  const last = await readFile(stamp, "utf8").catch(() => "");
  if (last === current && existsSync(join(ROOT_FOLDER, step.output))) return;
  console.log(`Building the ${step.name} …`);
  try {
    await runStep(step);
  } catch (error) {
    const ofPackage = packageFailure(error);
    if (ofPackage) throw new Failure(ofPackage);
    const explained = explainSystemError(error);
    if (explained !== error) throw explained;
    throw new Failure(`The ${step.name} cannot be built: ${errorLine(error)}`);
  }
  await mkdir(dirname(stamp), { recursive: true });
  await writeFile(stamp, current);
}

/**
 * Runs the build steps whose inputs have changed since the last build: all of them, or only those with the given
 * names.
 */
export function build(names = BUILD_STEPS.map((step) => step.name)): Promise<void> {
  return oneAtATime(() => buildSteps(BUILD_STEPS.filter((step) => names.includes(step.name))));
}

async function buildSteps(steps: BuildStep[]): Promise<void> {
  // Many libraries check NODE_ENV. Without this, a build during a test run would include their slower development
  // versions.
  const { NODE_ENV } = process.env;
  process.env.NODE_ENV = "production";
  const results = await Promise.allSettled(steps.map(buildIfChanged));
  if (NODE_ENV === undefined) delete process.env.NODE_ENV;
  else process.env.NODE_ENV = NODE_ENV;
  const failures = results.flatMap((result) => (result.status === "rejected" ? [result.reason] : []));
  // Several steps can fail for the same reason, such as a full disk, which is reported once.
  const reasons = new Set(failures.map((failure) => failure.message));
  if (reasons.size > 0) throw new Failure([...reasons].join("\n"));
}

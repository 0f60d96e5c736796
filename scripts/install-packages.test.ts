/*
 * Runs a copy of the package installer in child processes, inside a temporary project whose `npm`
 * is a shell script. That script appends a line to `runs` each time, so the tests can tell an
 * installation from a start that found everything in place. Tests steer it with files in the
 * project folder: `hanging-network` makes it sleep, and `npm-errors` makes it print that text and
 * fail. The last test runs `run.mjs` instead, while a server listens at the editor's address.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { copyFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { createServer } from "node:net";
import { tmpdir } from "node:os";
import { delimiter, join } from "node:path";
import { text } from "node:stream/consumers";
import { pathToFileURL } from "node:url";
import { beforeEach, expect, it } from "vitest";

/** A mock of npm. It counts its runs, and hangs until the network works. */
const NPM = `#!/bin/sh
echo run >> runs
[ -e hanging-network ] && exec sleep 600
if [ -e npm-errors ]; then
  cat npm-errors >&2
  exit 1
fi
for package in node_modules/a node_modules/a/${process.platform}-${process.arch}; do
  mkdir -p $package
  echo "{}" > $package/package.json
done
cp package-lock.json node_modules/.package-lock.json
`;

/**
 * The path ends with the suffix that `areInstalled` looks for, so this package is required here
 * although it's marked optional.
 */
const FOR_THIS_SYSTEM = `node_modules/a/${process.platform}-${process.arch}`;

let folder: string;
/**
 * Returns null, not an empty array, if npm hasn't run.
 */
const runs = () => readFileSync(join(folder, "runs"), "utf8").match(/run/g);

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "fresh-clone-"));
  for (const name of ["scripts", "programs"]) mkdirSync(join(folder, name));
  // The installer takes the parent of its own folder as the project, and the lock's name is a hash
  // of that path. The copies therefore install into `folder` and don't wait for real starts.
  for (const name of ["install-packages.mjs", "one-at-a-time.mjs"]) {
    copyFileSync(join(import.meta.dirname, name), join(folder, "scripts", name));
  }
  writeFileSync(join(folder, "programs/npm"), NPM, { mode: 0o755 });
  const optional = { version: "1.0.0", optional: true };
  // The mock never creates `another-system`. If `areInstalled` didn't skip optional packages for
  // other systems, every start would install again and the counts below would be too high.
  const packages = {
    "node_modules/a": { version: "1.0.0" },
    [FOR_THIS_SYSTEM]: optional,
    "node_modules/a/another-system": optional,
  };
  writeFileSync(join(folder, "package-lock.json"), JSON.stringify({ packages }));
  // Lets `runs()` read the file before npm has run for the first time.
  writeFileSync(join(folder, "runs"), "");
});

function start() {
  const module = pathToFileURL(join(folder, "scripts/install-packages.mjs"));
  const script = `await (await import("${module}")).installPackages();`;
  const program = spawn(process.execPath, ["--input-type=module", "--eval", script], {
    env: { ...process.env, PATH: `${join(folder, "programs")}${delimiter}${process.env.PATH}` },
    stdio: ["ignore", "ignore", "pipe"],
  });
  // Unread output would keep the "close" event from firing, and `codeOf` waits for that event.
  program.stderr.resume();
  return program;
}

/** Also waits for npm, which writes to the same output. */
const codeOf = async (program: ReturnType<typeof start>) => (await once(program, "close"))[0];

it.skipIf(process.platform === "win32")("two starts install missing packages only once", async () => {
  expect(await Promise.all([codeOf(start()), codeOf(start())])).toEqual([0, 0]);
  // The start that gets the lock second calls `areInstalled` again before it installs, so npm runs
  // once and not twice.
  expect(runs()).toHaveLength(1);

  // Simulates a power failure.
  writeFileSync(join(folder, "node_modules/.package-lock.json"), "");
  // The empty list can't be parsed and counts as no packages, so npm runs again although the
  // package folders are still there.
  expect(await codeOf(start())).toBe(0);
  expect(runs()).toHaveLength(2);

  // Simulates a folder copied from another kind of computer.
  rmSync(join(folder, FOR_THIS_SYSTEM), { recursive: true });
  // The list still names the deleted package with the right version, so only the check for its
  // `package.json` notices the loss. The first start repairs it, and the second has nothing to do:
  // 3 runs in all.
  expect([await codeOf(start()), await codeOf(start())]).toEqual([0, 0]);
  expect(runs()).toHaveLength(3);
});

// The installer checks the disk space before it reads npm's errors, so these explanations appear
// only if the temporary and home folders have at least 1000 MB free.
it.skipIf(process.platform === "win32").each([
  ["No matching version found for a@1.0.0 with a date before 12/23/2026.", 'setting "min-release-age"'],
  ["request failed, reason: unable to verify the first certificate", "inspects HTTPS"],
  ["code SELF_SIGNED_CERT_IN_CHAIN", "inspects HTTPS"],
  ["request failed, reason: connect ETIMEDOUT", "check the network"],
])("explains why npm failed with %j", async (npmError, explanation) => {
  writeFileSync(join(folder, "npm-errors"), `npm error ${npmError}\n`);
  const program = start();
  const [errors] = await Promise.all([text(program.stderr), codeOf(program)]);
  expect(errors).toContain(explanation);
});

it('the lock file has no "libc" fields', () => {
  // Older versions of npm remove these fields, and a changed lock file blocks the next update of the project.
  // `npx npm@10 install` writes a lock file that no version changes.
  expect(readFileSync(join(import.meta.dirname, "../package-lock.json"), "utf8")).not.toContain('"libc"');
});

it.skipIf(process.platform === "win32")(
  "Ctrl+C ends an installation, and the next start repeats it",
  async () => {
    writeFileSync(join(folder, "hanging-network"), "");
    const interrupted = start();
    // The installer registers its signal handlers before it starts npm, so once npm has run,
    // SIGINT is sure to reach them.
    await expect.poll(runs).toHaveLength(1);
    interrupted.kill("SIGINT");
    // A code of 1 shows that the handler ran. A process ended by the signal itself would have the
    // code null.
    expect(await codeOf(interrupted)).toBe(1);

    rmSync(join(folder, "hanging-network"));
    expect(await codeOf(start())).toBe(0);
    expect(runs()).toHaveLength(2);
  },
);

it("installs nothing while the editor is open, and asks the user to close it", async () => {
  const scripts = join(folder, "scripts");
  for (const name of ["run.mjs", "package-failure.mjs"])
    copyFileSync(join(import.meta.dirname, name), join(scripts, name));
  // The address contains the hash of the project's folder, so it must come from the copied module
  // and not from the original.
  const { editorAddress } = await import(pathToFileURL(join(scripts, "one-at-a-time.mjs")).href);
  const editor = createServer((starter) => starter.destroy()).listen(editorAddress);
  await once(editor, "listening");
  const program = spawn(process.execPath, [join(scripts, "run.mjs"), "start"]);
  const [said, failure] = await Promise.all([text(program.stdout), text(program.stderr)]);
  editor.close();
  expect(said).toContain("Close it");
  expect(failure).toBe("The newer version needs other packages.\n");
  expect(runs()).toBeNull();
});

import { spawn } from "node:child_process";
import { readFile, rm } from "node:fs/promises";
import { join } from "node:path";
import { build } from "../build";
import { prepareDesktopRuntime } from "../desktop-runtime";
import { runTask } from "../failure";
import { ROOT_FOLDER } from "../root-folder";
import { prepareSafariEngine } from "../safari-engine";
import { prepareSoundService } from "../sound-service";
import { prepareWindowsNode } from "../windows/windows-node";

const RESULTS_FILE = join(ROOT_FOLDER, ".cache/test-results.json");

interface FileResult {
  status: string;
  assertionResults: { status: string }[];
}

interface Count {
  passed: number;
  failed: number;
}

function runPackageProgram(script: string, args: string[]): Promise<boolean> {
  const program = join(ROOT_FOLDER, "node_modules", script);
  const child = spawn(process.execPath, [program, ...args], { cwd: ROOT_FOLDER, stdio: "inherit" });
  return new Promise((resolve) => child.once("exit", (code) => resolve(code === 0)));
}

async function check(name: string, script: string, args: string[]): Promise<Count> {
  const passed = await runPackageProgram(script, args);
  console.log(`${name}: ${passed ? "passed" : "failed"}`);
  return passed ? { passed: 1, failed: 0 } : { passed: 0, failed: 1 };
}

/** A file that couldn't be loaded counts as one failed test. */
function countFile(file: FileResult): Count {
  const count = (status: string) => file.assertionResults.filter((test) => test.status === status).length;
  const failed = count("failed");
  return { passed: count("passed"), failed: file.status === "failed" ? Math.max(failed, 1) : failed };
}

async function runTests(): Promise<Count> {
  await rm(RESULTS_FILE, { force: true });
  const reporters = ["--reporter=dot", "--reporter=json", `--outputFile=${RESULTS_FILE}`];
  const succeeded = await runPackageProgram("vitest/vitest.mjs", ["run", ...reporters]);
  const results = JSON.parse(await readFile(RESULTS_FILE, "utf8").catch(() => '{"testResults":[]}'));
  const total = sum(results.testResults.map(countFile));
  // An error outside of all tests also fails the run.
  return succeeded || total.failed > 0 ? total : { ...total, failed: 1 };
}

function sum(counts: Count[]): Count {
  return {
    passed: counts.reduce((total, count) => total + count.passed, 0),
    failed: counts.reduce((total, count) => total + count.failed, 0),
  };
}

await runTask(async () => {
  await build();
  await prepareDesktopRuntime();
  prepareSafariEngine();
  prepareSoundService();
  prepareWindowsNode();
  const { passed, failed } = sum([
    await check("Format and lint", "@biomejs/biome/bin/biome", ["check", "--diagnostic-level=error", "."]),
    await check("Types", "typescript/bin/tsc", ["--noEmit"]),
    await runTests(),
  ]);
  process.exitCode = failed > 0 ? 1 : 0;
  console.log(`${passed} passed, ${failed} failed`);
});

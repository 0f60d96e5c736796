import { randomUUID } from "node:crypto";
import { afterEach, expect, it, vi } from "vitest";
import { explainSystemError } from "./system-error";

afterEach(() => vi.restoreAllMocks());

const HERE = import.meta.dirname;

it.each([
  ["EPERM", "Privacy & Security"],
  ["EACCES", "belong to someone else"],
])("explains %s on a Mac with: %s", (code, told) => {
  vi.spyOn(process, "platform", "get").mockReturnValue("darwin");
  const error = Object.assign(new Error(code), { code, syscall: "scandir", path: HERE });
  expect((explainSystemError(error) as Error).message).toContain(told);
});

it.each([
  ["mkdir", `${HERE}/New game`, `Windows blocks Halvane's access to ${HERE}.`],
  ["open", `${HERE}/index.json.${randomUUID()}.tmp`, `Windows blocks Halvane's access to ${HERE}.`],
  ["open", `${HERE}/deleted.png`, `${HERE}/deleted.png can't be found.`],
  ["mkdir", `${import.meta.filename}/New game`, `${import.meta.filename} can't be found.`],
  ["mkdir", `${HERE}/deleted/New game`, `${HERE}/deleted can't be found.`],
])("distinguishes missing files from folders that Windows blocks: %s of %s", (syscall, path, told) => {
  vi.spyOn(process, "platform", "get").mockReturnValue("win32");
  const error = Object.assign(new Error("ENOENT"), { code: "ENOENT", syscall, path });
  expect((explainSystemError(error) as Error).message).toContain(told);
});

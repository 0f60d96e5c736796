import { spawn } from "node:child_process";

export interface ProgramAnswer {
  code: number;
  output: string;
}

/** Runs a system program with a list of arguments, never through a shell. On Windows, the arguments aren't quoted. */
export function runProgram(program: string, args: string[]): Promise<ProgramAnswer> {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, {
      stdio: ["ignore", "pipe", "ignore"],
      windowsVerbatimArguments: true,
      // Without this, some programs write paths in the encoding of the system language.
      env: { ...process.env, CHARSET: "UTF-8" },
    });
    const chunks: Buffer[] = [];
    child.stdout.on("data", (chunk: Buffer) => chunks.push(chunk));
    child.once("error", reject);
    child.once("close", (code) =>
      resolve({ code: code ?? 1, output: Buffer.concat(chunks).toString("utf8") }),
    );
  });
}

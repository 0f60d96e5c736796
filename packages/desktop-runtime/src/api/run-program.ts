import { spawn } from "node:child_process";

export interface ProgramAnswer {
  code: number;
  output: string;
}

/** Runs a program of the system with an argument list, never through a shell. On Windows it reads them as they stand. */
export function runProgram(program: string, args: string[]): Promise<ProgramAnswer> {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, {
      stdio: ["ignore", "pipe", "ignore"],
      windowsVerbatimArguments: true,
      // Some programs would write paths in the letters of the person's language.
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

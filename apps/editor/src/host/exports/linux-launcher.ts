import { NAMESPACE_PROBE } from "@halvane/desktop-runtime/browser/refused-namespaces";
import { LINUX_PROGRAM } from "./desktop-package-plan";
import type { Processor } from "./program-processor";

/**
 * Makes the game's other programs executable, then starts the game. File transfers often lose the executable
 * permission, and the player only restores it for the launcher.
 *
 * Without its sandbox, Electron only starts with `--no-sandbox`. The sandbox isn't available for root, or on systems
 * such as Ubuntu that deny namespaces to ordinary programs.
 */
const START = `
here=$(dirname "$(readlink -f "$(command -v "$0")")")
if [ "$(id -u)" = 0 ] || { command -v unshare && ! ${NAMESPACE_PROBE}; } >/dev/null 2>&1; then
  set -- --no-sandbox "$@"
fi
[ -x "$here/${LINUX_PROGRAM}" ] || chmod +x "$here"/*.bin "$here"/chrome*
exec "$here/${LINUX_PROGRAM}" "$@"
`;

/**
 * For each processor, its number in program files and the launcher's machine code. The code replaces the process with
 * `/bin/sh -c START`, and keeps its arguments and environment.
 */
const PROCESSORS: Readonly<Record<Processor, { machine: number; instructions: readonly string[] }>> = {
  x64: {
    machine: 0x3e,
    instructions: [
      "58", //               pop rax                    the number of arguments
      "48 8d 54 c4 08", //   lea rdx, [rsp+rax*8+8]     the environment follows them
      "48 8d 3d 1e000000", // lea rdi, [shell]
      "48 8d 1d 1f000000", // lea rbx, [option]
      "48 8d 0d 1b000000", // lea rcx, [script]
      "51 53 57", //         push rcx, rbx, rdi         inserted before the arguments
      "48 89 e6", //         mov rsi, rsp
      "6a 3b 58 0f 05", //   execve(rdi, rsi, rdx)
      "6a 3c 58 0f 05", //   exit, if there is no shell
    ],
  },
  arm64: {
    machine: 0xb7,
    instructions: [
      "e30340f9", // ldr x3, [sp]
      "e26f238b", // add x2, sp, x3, lsl #3
      "42400091", // add x2, x2, #16
      "40010010", // adr x0, shell
      "61010010", // adr x1, option
      "44010070", // adr x4, script
      "e40300f9", // str x4, [sp]
      "e007bfa9", // stp x0, x1, [sp, #-16]!
      "e1030091", // mov x1, sp
      "a81b80d2 010000d4", // execve(x0, x1, x2)
      "a80b80d2 010000d4", // exit
    ],
  },
};

const ADDRESS = 0x400000;
const HEADER_BYTES = 64;
const SEGMENT_BYTES = 56;

/** Memory permissions of a program's segment. */
const READ = 4;
const WRITE = 2;
const RUN = 1;

/**
 * Builds the small program that starts a Linux game. The launcher can't be a script, because file managers open
 * scripts in a text editor. It can't be the runtime's own program either, because file managers mistake
 * position-independent programs for libraries.
 */
export function linuxLauncher(processor: Processor): Uint8Array {
  const { machine, instructions } = PROCESSORS[processor];
  const code = Buffer.from(instructions.join("").replaceAll(" ", ""), "hex");
  const texts = Buffer.from(`/bin/sh\0-c\0${START}\0`);
  const start = HEADER_BYTES + 2 * SEGMENT_BYTES;

  const file = segment(1, READ | RUN, start + code.length + texts.length);
  file.writeBigUInt64LE(BigInt(ADDRESS), 16);
  file.writeBigUInt64LE(0x10000n, 48);
  const stack = segment(0x6474e551, READ | WRITE, 0);
  return Buffer.concat([fileHeader(machine, start), file, stack, code, texts]);
}

function fileHeader(machine: number, start: number): Buffer {
  const header = Buffer.alloc(HEADER_BYTES);
  // 64-bit, little-endian, version 1.
  header.set([0x7f, 0x45, 0x4c, 0x46, 2, 1, 1]);
  header.writeUInt16LE(2, 16); // A program with a fixed address.
  header.writeUInt16LE(machine, 18);
  header.writeUInt32LE(1, 20);
  header.writeBigUInt64LE(BigInt(ADDRESS + start), 24);
  header.writeBigUInt64LE(BigInt(HEADER_BYTES), 32);
  header.writeUInt16LE(HEADER_BYTES, 52);
  header.writeUInt16LE(SEGMENT_BYTES, 54);
  header.writeUInt16LE(2, 56);
  return header;
}

function segment(kind: number, rights: number, bytes: number): Buffer {
  const entry = Buffer.alloc(SEGMENT_BYTES);
  entry.writeUInt32LE(kind, 0);
  entry.writeUInt32LE(rights, 4);
  entry.writeBigUInt64LE(BigInt(bytes), 32);
  entry.writeBigUInt64LE(BigInt(bytes), 40);
  return entry;
}

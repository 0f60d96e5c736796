import { z } from "zod";

// The page's policy forbids compiling code, and even the attempt is reported in the console. Schemas look at
// this as they are made, so the page imports this file before any of them.
z.config({ jitless: true });

import { type StackFrame } from '@/platform/crash-reports';

/** "at name (place:line:column)" or "at place:line:column", as Android's web view writes it. */
const frame = /^\s*at (?:(.*?) \()?(.*?):(\d+):\d+\)?$/;

/** The stack of an error, innermost call first. Throws if there is none, as for a thrown text. */
export function stackFrames(error: unknown): StackFrame[] {
  const lines = (error as Error).stack?.split('\n') ?? [];
  const frames = lines.flatMap((line) => {
    const [, functionName = '<anonymous>', fileName, lineNumber] = frame.exec(line) ?? [];
    return fileName ? [{ functionName, fileName, lineNumber: Number(lineNumber) }] : [];
  });
  if (!frames.length) throw new Error('The error has no stack');
  return frames;
}

interface Crash {
  readonly message?: string;
  readonly type?: string;
  readonly stackTrace?: string;
}

/** Crash texts tell the message, the type and the stack, each from a line of its own on; short ones only the type. */
export function parseCrashText(text: string): Crash {
  const [message = '', type = '', ...stack] = text.split('\n');
  if (stack.length > 0) return { message, type, stackTrace: stack.join('\n') };
  return { type: type ? text : message };
}

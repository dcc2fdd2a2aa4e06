/** Says in front of an error what it has happened to. */
export async function naming<T>(what: string, work: () => T | Promise<T>): Promise<T> {
  try {
    return await work();
  } catch (cause) {
    // From another process it comes as a plain object.
    const { message = String(cause) } = Object(cause) as Partial<Error>;
    throw new Error(`${what}: ${message}`, { cause });
  }
}

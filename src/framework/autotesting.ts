/** Marks a value that automated tests rely on, so that whoever changes it knows. */
export const autotesting = <T>(value: T): T => value;

const two = (value: number) => String(Math.trunc(value)).padStart(2, '0');

/** A clock's face: days are not shown. */
export function countdownText(left: number): string {
  const seconds = Math.max(0, left) / 1000;
  return [(seconds / 3600) % 24, (seconds / 60) % 60, seconds % 60].map(two).join(':');
}

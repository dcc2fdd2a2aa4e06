/** Whether this device belongs to a share of all, in percent. It stays the same while the share does. */
export function isInShare(percentage: number): boolean {
  const place = Number.parseInt(app_vars.guid?.slice(-2) ?? '', 16);
  return percentage > 0 && Math.round((place * 100) / 255) <= percentage;
}

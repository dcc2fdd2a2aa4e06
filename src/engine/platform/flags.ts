let forcedLowPerformance: boolean | undefined;

export const PlatformFlags = {
  /** What the phone's host says of the device, until the game says otherwise. */
  get lowPerformanceMode(): boolean {
    return forcedLowPerformance ?? globalThis.__native?.isLowPerformanceMode() ?? false;
  },
  set lowPerformanceMode(isLow: boolean) {
    forcedLowPerformance = isLow;
  },
};

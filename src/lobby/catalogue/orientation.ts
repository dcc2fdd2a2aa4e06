interface Surroundings {
  /** "windows", "android" … */
  readonly platform: string;
  readonly agent: string;
  /** The longer side by the shorter one. */
  readonly aspectRatio: number;
  /** In the native host, or installed from the web. */
  readonly isInstalled: boolean;
}

/** Whether machines may stand upright on this device. */
export function runsInPortrait({ platform, agent, aspectRatio, isInstalled }: Surroundings): boolean {
  const isSlim = /ipad/i.test(agent) || (aspectRatio > 16 / 10 && !/tablet/i.test(agent));
  const isLaptop = platform === 'windows' || /\bcros\b|chromium|pixelbook|chromebook/i.test(agent);
  return isSlim && !isLaptop && isInstalled;
}

/** Only what the player can turn in their hands is asked to lie; a narrow window on a desk is not. */
export const isHandheld = (agent: string): boolean => /android|iphone|ipad|mobile|tablet/i.test(agent);

import type { Ask } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { type Form, maybe, num } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';

const log = logger('ArenaGames', Category.FEATURE);

/** Milliseconds after which tips close by themselves. */
export interface TooltipTimes {
  readonly tooltipAutoCloseTimeMs: number;
  readonly timerInfoButtonTooltipAutoCloseTimeMs: number;
}
/** Seconds, where the operators have set none. */
const usual = { tooltipAutoCloseSeconds: 4, timerInfoButtonTooltipAutoCloseSeconds: 4 };
const fields = { tooltipAutoCloseSeconds: maybe(num), timerInfoButtonTooltipAutoCloseSeconds: maybe(num) };

/** What the operators have set for a game, in a section with its name: `host.ask(tooltipTimes('TUMBLEFOLD', 'tumblefold'))`. */
export const tooltipTimes = (key: string, section: string, container = 'GameSettingsContainerDto'): Ask<void, TooltipTimes> => ({
  async ask(host) {
    const form: Record<string, Form> = { [section]: maybe(fields) };
    const settings = await host.ask(gameSettings(key, form));
    const own = settings?.[section] as Partial<typeof usual> | undefined;
    if (!own) log.warn(`${container}${settings ? `.${section}` : ''} is null.`);
    const ms = (field: keyof typeof usual) => {
      const seconds = own?.[field] ?? -1;
      if (own && seconds < 0) log.warn(`${field} is < 0 or undefined`);
      return 1000 * (seconds < 0 ? usual[field] : seconds);
    };
    return {
      tooltipAutoCloseTimeMs: ms('tooltipAutoCloseSeconds'),
      timerInfoButtonTooltipAutoCloseTimeMs: ms('timerInfoButtonTooltipAutoCloseSeconds'),
    };
  },
});

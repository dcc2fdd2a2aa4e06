import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { priceParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { plural } from '../../../runtime/words.ts';
import type { PageOption } from '../../../store/pages/api.ts';
import { showOptionPrice } from '../../../store/selling/api.ts';
import { continueOption, continueStreak, startOver, treatOf } from './treat.ts';

interface Lost {
  readonly treatType: string;
  readonly streak: number;
  /** What it costs to go on, where that is for sale. */
  readonly option: PageOption | undefined;
}
/** The player goes on with the streak, or begins anew. Whoever closes it is asked again the next time. */
const LostPopup = popup(
  'XTreat/Lost/sceneLostStreak@.object',
  {
    ...priceParts,
    text: label('lostTxt'),
    goOn: counted(button('buyBtn')),
    startOver: counted(button('startOverBtn')),
    close: closes('closeBtn', 'LATER'),
  },
  async (view, { treatType, streak, option }: Lost, host) => {
    view.text.text = plural(host, 'treat_lostText_{0}', streak);
    view.goOn.visible = option !== undefined;
    if (option) await showOptionPrice(host, view, option);
    for (;;) {
      const [choice] = await host.choice({ goOn: view.goOn.tapped, startOver: view.startOver.tapped });
      if (choice === 'goOn' && option && (await continueStreak(host, treatType, option))) return 'CONTINUED' as const;
      if (choice === 'startOver' && (await busy(host, (me) => startOver(me, treatType)))) return 'RESET' as const;
    }
  },
  { assets: 'x_treat' },
);

/** Nothing when there is nothing to decide, or the player hasn't. */
export async function lostFlow(host: Host, treatType: string): Promise<'CONTINUED' | 'RESET' | undefined> {
  const [state, option] = await Promise.all([host.wait(host.get(treatOf({ treatType })).refresh()), continueOption(host)]);
  if (state?.currentPeriod.momentumStatus !== 'LOST') return undefined;
  const result = await host.show(LostPopup, { treatType, streak: state.streak, option });
  return result === 'LATER' ? undefined : result;
}

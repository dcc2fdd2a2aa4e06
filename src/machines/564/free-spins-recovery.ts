import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { sent } from '../../machine/wire/forms.ts';
import { flag, maybe } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import type { Step } from '../../runtime/steps.ts';

const restoreData = own('restoreData', { freeSpinSession: maybe(sent) });
const notesOf = ({ host }: Slot) => host.get(saved({ silkFreeSpinsSeen: flag }));

/** Who left before the end of their free spins was shown sees what they have won when they come back. List it after the free spins. */
export const freeSpinsRecovery = (endPopup: Step<Slot>) => {
  const note = (isSeen: boolean) => (_: Spin, m: Slot) => void (notesOf(m).silkFreeSpinsSeen = isSeen);
  return feature({
    play: {
      freeSpinsBegin: note(false),
      freeSpinsRestore: note(false),
      freeSpinsEnd: note(true),
      initToIdleTriggered: (spin: Spin, m) =>
        restoreData(spin).freeSpinSession !== undefined &&
        spin.next !== 'freeSpin' &&
        !notesOf(m).silkFreeSpinsSeen && [locked(endPopup), (m) => note(true)(spin, m)],
    },
  });
};

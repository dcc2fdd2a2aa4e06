import { stories, type Story } from '../../stand-in/story.ts';
import { addToQueue, type InGameNotificationData } from './api.ts';

const toastOf = (notification: InGameNotificationData): Story => ({ opens: (host) => addToQueue(host, notification) });

export default stories(
  { sees: '//worded/amountTxt' },
  {
    cards: toastOf({ type: 'COLLECTIBLES_CARDS_RECEIVED', valueInTitle: 3 }),
    unlocked: { machine: 585, ...toastOf({ type: 'MACHINE_UNLOCKED', additionalData: { machineId: 696 } }) },
  },
);

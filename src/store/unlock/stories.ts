import { stories } from '../../stand-in/story.ts';
import { UnlockedPopup } from './announce.ts';

export default stories({}, { unlocked: { opens: (host) => host.show(UnlockedPopup, UnlockedPopup.example!) } });

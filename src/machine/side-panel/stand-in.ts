import { onlyFor } from '../../stand-in/flags.ts';

// One beginner in ten has the simple side bar for comparison. Nobody else would understand why their panel has been "refreshed".
onlyFor('gb20MachinePanelMain', ({ id, level }) => id % 10 !== 3 || level >= 20);

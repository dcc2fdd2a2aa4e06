import { onlyFor } from '../../stand-in/flags.ts';

// Beginners have the simple side bar.
onlyFor('gb20MachinePanelMain', ({ level }) => level >= 3);

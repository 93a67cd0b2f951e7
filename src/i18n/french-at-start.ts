import { allTexts } from './all-texts';
import first from './fr/first';
import later from './fr/later';

/** A phone has the whole app at hand. */
export const hasAllTexts = true;
export const frenchAtStart = allTexts(first, later);

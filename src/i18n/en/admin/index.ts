/*
 * Joins the eight modules of English admin texts into one object, with their top-level branches
 * side by side.
 */
import ai from './ai';
import billing from './billing';
import broadcasts from './broadcasts';
import limits from './limits';
import moderation from './moderation';
import operations from './operations';
import shell from './shell';
import verification from './verification';

/**
 * The spreads are shallow and the later one wins: a top-level key found in two modules would keep
 * just the branch of the later module, not a mix of both as `allTexts` makes. Each module
 * therefore needs top-level names of its own, as `billing` has `subscriptions`, `pricing` and
 * `appVersion`, and `limits` has `tierLimits`.
 */
export default {
  ...shell,
  ...moderation,
  ...verification,
  ...broadcasts,
  ...operations,
  ...ai,
  ...limits,
  ...billing,
};

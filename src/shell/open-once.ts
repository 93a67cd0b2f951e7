import { router } from 'expo-router';

const DOUBLE_TAP_MS = 600;

let last = { address: '', at: 0 };
const { push } = router;

// Here and not in each button: whatever opens a screen, a double tap opens it once.
router.push = (href, options) => {
  const address = JSON.stringify(href);
  const at = Date.now();
  const isRepeated = address === last.address && at - last.at < DOUBLE_TAP_MS;
  last = { address, at };
  if (!isRepeated) push(href, options);
};

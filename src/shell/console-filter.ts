const printError = console.error;

// The touch responder of the UI toolkit complains about this in normal use.
console.error = (...words: unknown[]) => {
  const [first] = words;
  if (typeof first === 'string' && first.includes('Cannot find single active touch')) return;
  printError(...words);
};

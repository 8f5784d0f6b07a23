const { done, fakeNativeModules, isAndroid, phone } = require('../native');

/** Android's open dialogs, each with its options and `answer`. On iOS the picker is a view. */
phone.pickers = [];

const open = (options) => new Promise((answer) => phone.pickers.push({ ...options, answer }));

if (isAndroid)
  for (const kind of ['Date', 'Time', 'MaterialDate', 'MaterialTime'])
    fakeNativeModules({ [`RNC${kind}Picker`]: { open, dismiss: done } });

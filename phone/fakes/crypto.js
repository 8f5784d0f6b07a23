const { createHash, randomFillSync, randomUUID } = require('node:crypto');
const { classes, fakeExpoModules } = require('../native');

fakeExpoModules({
  ExpoCrypto: {
    randomUUID,
    getRandomValues: randomFillSync,
    digestStringAsync: (algorithm, text, { encoding }) => createHash(algorithm).update(text).digest(encoding),
  },
  ExpoCryptoAES: classes('EncryptionKey', 'SealedData'),
});

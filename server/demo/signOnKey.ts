/**
 * The key that signs the tokens of the local server. It is fixed, so that they stay valid after a restart, and
 * protects demo data only.
 */
export const signOnKey = {
  kty: 'EC',
  x: 'W802-iJ7argAGhpBZZFxNiul1hhQpOslorLVt_fsXYE',
  y: 'lvLt1i0aZmxkdSZYWwHH13qYW3MXXekLki27B2fiPRk',
  crv: 'P-256',
  d: 'VEtKbGIxhi2JK8zjue1TcvEfWJhUXYhrbaSa65C-AZ8',
  kid: 'demo',
  alg: 'ES256',
  use: 'sig',
};

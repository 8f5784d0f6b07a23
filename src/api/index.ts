/** Every endpoint function, for sagas and screens. Each feature's file has its line here. */
export * from './airspace';
export * from './attachments';
export * from './authentication';
export { tryRefreshToken } from './client';
export * from './enhancedHelp';
export * from './map';
export * from './missionPlanning';
export * from './missions';
export * from './notices';
export * from './organisations';
export * from './releaseFile';
export { doRefreshToken, updateAuthenticationTokens } from './renewal';
export * from './settings';
export * from './userAuthorities';

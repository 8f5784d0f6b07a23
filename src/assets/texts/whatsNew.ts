/** The notes of the release, in Markdown. */
export const whatsNew = `- Plan, check and fly missions with or without a connection
- Everything you record is kept on the device and sent when the platform can be reached
- Switch between automatic and manual sync below
`;

import { act, fireEvent, render, screen } from '@testing-library/react';
import { Image, Linking } from 'react-native';
import { MarkdownText } from './MarkdownText';

const PICTURE = 'https://example.test/site.png';

/** Answers only the first few requests, so that an endless loop of requests fails the test instead of hanging it. */
const servePicture = (size?: [number, number]) => {
  let asked = 0;
  return jest.spyOn(Image, 'getSize').mockImplementation(((_, found, failed) => {
    if (++asked < 5) Promise.resolve().then(() => (size ? found(...size) : failed?.(new Error('Not found'))));
  }) as (uri: string, found: (width: number, height: number) => void, failed?: (error: Error) => void) => never);
};
const show = (text: string) => act(async () => render(<MarkdownText text={text} />));

afterEach(() => jest.restoreAllMocks());

test.each([
  ['https://example.test/rules', true],
  ['javascript:alert', false],
  ['intent://scan', false],
  ['file:///data/secret', false],
])('a text and a picture that lead to %s are followed: %s', async (address, isFollowed) => {
  servePicture([4, 3]);
  const opened: unknown[] = [];
  jest.spyOn(window, 'open').mockImplementation((url) => {
    opened.push(url);
    return null;
  });
  jest.spyOn(Linking, 'openURL').mockImplementation(async (url) => opened.push(url));
  await show(`[Rules](${address})\n\n[![Site](${PICTURE})](${address})`);
  const links = screen.getAllByRole('link');
  expect(links).toHaveLength(2);
  for (const link of links) await act(async () => fireEvent.click(link));
  expect(opened).toEqual(isFollowed ? [address, address] : []);
});

test('a picture that fails is requested once, and its description is shown instead', async () => {
  const asked = servePicture();
  const { rerender } = await show(`![The site](${PICTURE})`);
  await act(async () => rerender(<MarkdownText text={`![The site](${PICTURE})`} />));
  expect(asked).toHaveBeenCalledTimes(1);
  expect(screen.getByText('The site')).toBeTruthy();
});

test('an SVG is requested as a picture, and never drawn by native code', async () => {
  const asked = servePicture();
  await show('![Logo](https://example.test/logo.svg)');
  expect(asked).toHaveBeenCalledTimes(1);
  expect(screen.getByText('Logo')).toBeTruthy();
});

test("a picture is not taken from the device's files", async () => {
  const asked = servePicture([4, 3]);
  await show('![Photo](file:///data/photo.jpg)');
  expect(asked).not.toHaveBeenCalled();
});

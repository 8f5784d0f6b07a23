import { fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { crashReporter } from '@/platform/crashReporter';
import { startApp } from '@/testing/startApp';
import { PrivacyConsent } from './PrivacyConsent';
import { SentryManager } from './SentryManager';

test('crash reports leave the device only while the user allows it', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { store } = await startApp([], {
    PrivacySettingsReducer: { allowPerformanceData: false, allowProductData: true },
  });
  crashReporter.captureMessage('before the answer is known', 'info');
  render(
    <Provider store={store}>
      <SentryManager />
      <PrivacyConsent />
    </Provider>,
  );
  const consent = screen.getByRole('switch', { name: /performance and stability/ });

  crashReporter.captureMessage('refused', 'info');
  fireEvent.click(screen.getByText(/performance and stability/));
  expect(consent.getAttribute('aria-checked')).toBe('true');
  crashReporter.captureMessage('allowed', 'info');
  fireEvent.keyDown(consent, { key: ' ' });
  crashReporter.captureMessage('withdrawn', 'info');

  expect(window.device.crashReports).toMatchObject([{ message: 'allowed' }]);
});

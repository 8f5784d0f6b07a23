const { constants, fakeNativeModules, isAndroid, phone } = require('../native');

/** The titles of the system's alerts. Each is answered with its last button. */
phone.alerts = [];

fakeNativeModules(
  isAndroid
    ? {
        DialogManagerAndroid: {
          ...constants({ buttonClicked: 'buttonClicked', dismissed: 'dismissed', buttonPositive: -1 }),
          showAlert: ({ title }, _, answer) => phone.alerts.push(title) && setTimeout(answer, 0, 'buttonClicked', -1),
        },
      }
    : {
        AlertManager: {
          alertWithArgs: ({ title, buttons }, answer) =>
            phone.alerts.push(title) && setTimeout(answer, 0, buttons.length - 1),
        },
      },
);

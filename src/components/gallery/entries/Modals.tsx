import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { Craft } from '@/assets/imgs/Craft';
import { Logo } from '@/assets/imgs/Logo';
import { appColors } from '@/core/palette';
import { Button } from '../../buttons';
import { BufferedTextInput } from '../../inputs/BufferedTextInput';
import { BaseModal, ConnectedAdvancedModal, ConnectedSplitRenderModal, HelperModal, ModalDetails } from '../../modals';
import { Overlay } from '../../modals/Overlay';
import type { Entry } from '../entry';

const { brandPrimaryDarker, cancelRed, exclamationYellow, onGroundColor, continueBlue } = appColors;
const TEXT = 'The mission has been removed or completed on the server. Do you want to clear this plan? ';
const DETAILS = {
  name: 'Kestrel',
  rpaStatus: 'SERVICEABLE',
  make: 'Falcon Works',
  model: 'K4',
  workgroupIdList: [1, 2],
  group: [
    { id: 1, name: 'Survey' },
    { id: 2, name: 'Rescue' },
  ],
  purchaseDate: '2025-03-01T00:00:00Z',
  isDummy: false,
  serialNumber: '',
  maximumTakeOffWeight: 2.4,
  colour: 'orange',
};

type Dialog = (isVisible: boolean, close: () => void) => ReactNode;
const Opened = ({ dialog }: { dialog: Dialog }) => {
  const [isVisible, setIsVisible] = useState(false);
  return (
    <View style={{ padding: 8 }}>
      <Button title="Open" color={continueBlue} onPress={() => setIsVisible(true)} />
      {dialog(isVisible, () => setIsVisible(false))}
    </View>
  );
};
const opened = (dialog: Dialog) => <Opened dialog={dialog} />;

const Answers = () => {
  const [step, setStep] = useState(0);
  return (
    <View style={{ padding: 8 }}>
      <Button title="Open" color={continueBlue} onPress={() => setStep(1)} />
      <ConnectedAdvancedModal
        isVisible={step === 1}
        header="First question"
        body="The right button opens the second one."
        themeColor={cancelRed}
        onRightButtonPress={() => setStep(2)}
        onCloseModal={(isLeft) => isLeft && setStep(0)}
      />
      <ConnectedAdvancedModal
        isVisible={step === 2}
        header="Second question"
        themeColor={brandPrimaryDarker}
        onCloseModal={() => setStep(0)}
      />
    </View>
  );
};

export const entry: Entry = {
  name: 'Modals',
  states: {
    'Overlay, closed by a tap outside or the back button': opened(
      (isVisible, close) =>
        isVisible && (
          <Overlay
            label="Note"
            onPressOutside={close}
            onBack={close}
            style={{ alignItems: 'center', justifyContent: 'center' }}
          >
            <Text style={{ padding: 40, backgroundColor: appColors.white }}>Tap beside this note.</Text>
          </Overlay>
        ),
    ),
    question: opened((isVisible, close) => (
      <ConnectedAdvancedModal
        isVisible={isVisible}
        header="Abort Mission"
        body="Do you want to abort the current mission?"
        themeColor={cancelRed}
        onCloseModal={close}
      />
    )),
    'one after another': <Answers />,
    details: opened((isVisible, close) => (
      <ConnectedAdvancedModal
        isVisible={isVisible}
        header="Kestrel"
        customIcon={Craft}
        hideLeftButton
        rightButtonText="OK"
        themeColor={exclamationYellow}
        style={{ height: '95%' }}
        onCloseModal={close}
      >
        <ModalDetails details={DETAILS} />
      </ConnectedAdvancedModal>
    )),
    input: opened((isVisible, close) => (
      <ConnectedAdvancedModal
        isVisible={isVisible}
        header="Add Unlisted RPA"
        separatingLine={false}
        leftButtonText="Cancel"
        rightButtonText="Save"
        rightButtonDisabled
        themeColor={onGroundColor}
        onCloseModal={close}
      >
        <BufferedTextInput
          autoFocus
          placeholder="Name"
          style={{ width: '90%', height: 60, marginTop: 16, padding: 8, borderWidth: 1 }}
        />
      </ConnectedAdvancedModal>
    )),
    'long texts': opened((isVisible, close) => (
      <ConnectedAdvancedModal
        isVisible={isVisible}
        header={TEXT.repeat(3)}
        scrollableHeader
        body={TEXT.repeat(14)}
        highlight={<Text>Highlight</Text>}
        themeColor={brandPrimaryDarker}
        onCloseModal={close}
      />
    )),
    loading: opened((isVisible, close) => (
      <ConnectedAdvancedModal
        isVisible={isVisible}
        header="Saving"
        themeColor={brandPrimaryDarker}
        loading
        onCloseModal={close}
      >
        <Button title="Close" color={continueBlue} onPress={close} />
      </ConnectedAdvancedModal>
    )),
    'in place': (
      <View style={{ height: 600 }}>
        <ConnectedAdvancedModal
          isVisible
          noPortal
          header="In place"
          themeColor={brandPrimaryDarker}
          onCloseModal={() => {}}
        />
      </View>
    ),
    'own panes when sideways': opened((isVisible, close) => (
      <ConnectedSplitRenderModal
        isVisible={isVisible}
        header="Conditions"
        themeColor={brandPrimaryDarker}
        leftScreen={<Text>Left screen</Text>}
        rightScreen={<Text>Right screen</Text>}
        rightScreenFooter={<Text style={{ padding: 8 }}>Footer</Text>}
        hideLeftButton
        rightButtonText="OK"
        onCloseModal={close}
      >
        <Text>Children</Text>
      </ConnectedSplitRenderModal>
    )),
    base: opened((isVisible, close) => (
      <BaseModal isVisible={isVisible} header="Schematic" customIcon="wrench" themeColor={onGroundColor}>
        <Button title="Ok" color={onGroundColor} style={{ width: 200 }} onPress={close} />
      </BaseModal>
    )),
    helper: opened((isVisible, close) => (
      <HelperModal
        isVisible={isVisible}
        icon={<Logo />}
        themeColor={brandPrimaryDarker}
        header="Why can I not fly?"
        content={{
          modalText: TEXT,
          modalList: [{ item: 'The RPA is in maintenance' }, { item: 'Open the permissions', onPress: close }],
        }}
        buttonLeft="No"
        onButtonLeftPress={close}
        buttonRight="Yes"
        onButtonRightPress={close}
      />
    )),
    'helper with markdown': opened((isVisible, close) => (
      <HelperModal
        isVisible={isVisible}
        icon={<Logo />}
        themeColor={brandPrimaryDarker}
        header="Sync"
        isMarkDown
        content={{
          modalText: `**Pull** the list to refresh.\n\n- one\n- two\n\n[More](https://example.test)\n\n${TEXT}`,
        }}
        buttonRight="OK"
        onButtonRightPress={close}
      />
    )),
    'helper that closes itself': opened((isVisible, close) => (
      <HelperModal
        isVisible={isVisible}
        icon={<Logo />}
        themeColor={brandPrimaryDarker}
        header="UPLOADING"
        loadingIndicator
        textOnly
        content={{ modalText: 'A debug report is sending to support to analyse.' }}
        timeout={5000}
        onTimeout={close}
      />
    )),
  },
};

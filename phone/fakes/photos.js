// The camera, the pickers and the viewer.
const { fakeExpoModules, fakeNativeModules, isAndroid, phone } = require('../native');

/** The addresses of the files that were opened in a viewer. */
phone.viewed = [];

let count = 0;
/** Makes a file in the cache and returns its encoded address, as the camera and both pickers do. */
const inCache = (name, content) => {
  const { cacheDirectory } = require('expo-modules-core').requireNativeModule('ExponentFileSystem');
  const uri = `${cacheDirectory}${++count}-${encodeURIComponent(name)}`;
  phone.files.set(uri, content);
  return uri;
};
const picked = (asset) => ({ canceled: false, assets: [asset] });

// The functions of a view are looked up here, not by `requireNativeModule`.
globalThis.expo.modules.ExpoCamera = {
  ViewPrototypes: { ExpoCamera: { takePicture: async () => ({ uri: inCache('shot.jpg', 'shot'), format: 'jpg' }) } },
};

fakeExpoModules({
  ExponentImagePicker: {
    launchImageLibraryAsync: () =>
      picked({ uri: inCache('Süd #1 50%.png', 'image'), fileName: 'Süd #1 50%.png', mimeType: 'image/png' }),
  },
  ExpoDocumentPicker: {
    getDocumentAsync: () => picked({ uri: inCache('permit.pdf', 'permit'), name: 'Permit v1.2.pdf', mimeType: null }),
  },
  ExponentFileSystem: { getContentUriAsync: (uri) => uri.replace('file://', 'content://app.orvane') },
  SystemFilesModule: { open: (uri) => void phone.viewed.push(uri) },
});

if (!isAndroid) fakeNativeModules({ RNDocumentViewer: { viewDocument: async (uri) => void phone.viewed.push(uri) } });

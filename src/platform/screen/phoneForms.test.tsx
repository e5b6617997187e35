import { appendFile, uploadForm } from '../files/fileTransfer';

const sent: { getParts(): unknown[] }[] = [];

class Call {
  status = 200;
  responseText = '';
  upload = {};
  onload = () => {};
  open() {}
  getAllResponseHeaders = () => '';
  send(form: { getParts(): unknown[] }) {
    sent.push(form);
    this.onload();
  }
}

test('an uploaded file keeps its name, and gets a general type if its own is invalid', async () => {
  const { default: PhoneForm } = jest.requireActual('react-native/Libraries/Network/FormData');
  Object.assign(globalThis, { FormData: PhoneForm, XMLHttpRequest: Call });
  const form = new FormData();
  form.append('kind', 'note');
  appendFile(form, 'file', { uri: 'file:///a', name: '你好 "1".pdf', mime: 'pdf' });
  await uploadForm({ url: 'https://a.example/', form });
  expect(sent[0]?.getParts()).toMatchObject([
    { string: 'note' },
    {
      uri: 'file:///a',
      headers: {
        'content-disposition': 'form-data; name="file"; filename="你好 %221%22.pdf"',
        'content-type': 'application/octet-stream',
      },
    },
  ]);
});

import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import sharp from 'sharp';

import type { RunningBackend } from '../start';
import { startBackend } from '../start';
import { openApp } from '../test-app';

const CACHE = 'public, max-age=31536000, immutable';

let backend: RunningBackend;
let photo: Buffer;

before(async () => {
  backend = await startBackend();
  const create = { width: 1200, height: 800, channels: 3, background: '#b4532a' } as const;
  photo = await sharp({ create }).jpeg().toBuffer();
});
after(() => backend.close());

const bucket = (name: string) => openApp(backend, backend.serviceRoleKey).storage.from(name);

const put = (url: string, body: Uint8Array, type = 'image/jpeg') =>
  fetch(url, {
    method: 'PUT',
    headers: { 'Content-Type': type, 'Cache-Control': CACHE },
    body: new Uint8Array(body),
  });

async function signUpload(name: string, path: string) {
  const { data, error } = await bucket(name).createSignedUploadUrl(path);
  if (error) throw error;
  return data.signedUrl;
}

test('a signed address takes one JPEG, which everybody can then read', async () => {
  const path = 'listing/a/b/c.jpg';
  const url = await signUpload('listing-photos', path);
  assert.equal((await put(url, photo, 'image/png')).ok, false);
  assert.equal((await put(url, Buffer.alloc(10 * 1024 * 1024 + 1))).ok, false);
  assert.equal((await put(url.replace('c.jpg', 'd.jpg'), photo)).ok, false, 'only this path');
  assert.equal((await put(url, photo)).ok, true);
  assert.equal((await put(url, photo)).ok, false, 'a stored photo is never replaced');

  const { publicUrl } = openApp(backend).storage.from('listing-photos').getPublicUrl(path).data;
  const answer = await fetch(publicUrl);
  assert.equal(answer.headers.get('cache-control'), CACHE);
  assert.deepEqual(Buffer.from(await answer.arrayBuffer()), photo);

  assert.equal((await bucket('listing-photos').remove([path])).data?.length, 1);
  assert.equal((await fetch(publicUrl)).ok, false);
});

test('chat images open only with a signed address', async () => {
  const path = 'conversation/sender/photo.jpg';
  await put(await signUpload('chat-images', path), photo);
  const open = openApp(backend).storage.from('chat-images').getPublicUrl(path).data.publicUrl;
  assert.equal((await fetch(open)).ok, false);
  assert.equal((await fetch(`${backend.url}/media/${path}`)).ok, false);
  const { data } = await bucket('chat-images').createSignedUrls([path, 'missing.jpg'], 60);
  assert.equal((await fetch(data![0]!.signedUrl!)).ok, true);
  assert.equal(data![1]!.signedUrl, null);
  const stranger = await openApp(backend).storage.from('chat-images').createSignedUrl(path, 60);
  assert.ok(stranger.error);
});

test('the media host shrinks photos to the width asked for', async () => {
  const path = 'listing/a/b/wide.jpg';
  await put(await signUpload('listing-photos', path), photo);
  const cases = [
    { width: 640, accept: 'image/webp,image/jpeg', type: 'image/webp', expected: 640 },
    { width: 640, accept: 'image/jpeg', type: 'image/jpeg', expected: 640 },
    { width: 1600, accept: 'image/jpeg', type: 'image/jpeg', expected: 1200 },
  ];
  for (const { width, accept, type, expected } of cases) {
    const address = `${backend.url}/media/cdn-cgi/image/width=${width},quality=70,format=auto/${path}`;
    const answer = await fetch(address, { headers: { accept } });
    assert.equal(answer.headers.get('content-type'), type);
    const { width: actual } = await sharp(Buffer.from(await answer.arrayBuffer())).metadata();
    assert.equal(actual, expected);
  }
});

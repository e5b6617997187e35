/*
 * Serves a page that shows 3D models, and the three.js files which that page imports. The page is
 * the same for every request: look, language and the model's address come from the part of its own
 * address after `#`, which browsers don't send to the server. Its script fetches the model, picks
 * a reader by the answer's Content-Type and draws the result. If a step fails, it posts an error
 * with a status to the native app or the parent frame.
 */
import { dirname } from 'node:path';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import type { ApiEnv } from '../core/http';

/**
 * The resolved entry is a file in the `build` folder of three, so going up twice gives the package
 * folder, which holds both `build` and `examples`.
 */
const library = dirname(dirname(require.resolve('three')));

/** Set before the libraries load, so that a dark screen doesn't flash white. */
const LOOK = `
const given = new URLSearchParams(location.hash.slice(1));
const colour = (name, otherwise) => /^#[0-9a-f]{3,8}$/i.test(given.get(name) ?? '') ? given.get(name) : otherwise;
document.documentElement.lang = given.get('lang') ?? 'en';
document.body.style.background = colour('bg', given.get('theme') === 'dark' ? '#212121' : '#ffffff');
document.body.style.color = colour('accent', '#888888');
`;

/**
 * Runs after LOOK, whose `given` it uses. A failed fetch reports its HTTP status, a type with no
 * reader 422, and all else, such as a model that can't be parsed, 0. There is no drawing loop: the
 * scene is drawn once by `fit`, then when the controls or the window change. At a view of 40
 * degrees a ball of radius r fits from about 2.9r away, so 3.2r leaves a margin; on a screen half
 * as wide as it is high, the distance doubles to 6.4r.
 */
const SCRIPT = `
import * as THREE from 'three';
import { OrbitControls } from 'three/addons/controls/OrbitControls.js';

// Loading files that a model names elsewhere would tell its maker that it was opened.
THREE.DefaultLoadingManager.setURLModifier((url) => (/^(?:data|blob):/.test(url) ? url : 'data:,'));

const app = window.ReactNativeWebView ?? { postMessage: (text) => parent.postMessage(text, '*') };
const fail = (status) => app.postMessage(JSON.stringify({ type: 'error', status }));

// A colour of its own: with some of the app's colours, edges would be too dark to see.
const material = () => new THREE.MeshStandardMaterial({ color: '#8fa9c4', roughness: 0.6, side: THREE.DoubleSide });
const solid = (geometry) => {
  geometry.computeVertexNormals();
  return new THREE.Mesh(geometry, material());
};
// The model's colours are in another file, which wasn't sent along.
const painted = (model) => {
  model.traverse((part) => {
    if (!part.isMesh) return;
    if (!part.geometry.attributes.normal) part.geometry.computeVertexNormals();
    part.material = material();
  });
  return model;
};
const loader = (name) => import('three/addons/loaders/' + name + '.js').then((module) => new module[name]());
const READERS = {
  'model/gltf-binary': async (data) => (await (await loader('GLTFLoader')).parseAsync(data, '')).scene,
  'model/gltf+json': async (data) => (await (await loader('GLTFLoader')).parseAsync(data, '')).scene,
  'model/stl': async (data) => solid((await loader('STLLoader')).parse(data)),
  'model/ply': async (data) => solid((await loader('PLYLoader')).parse(data)),
  'model/obj': async (data) => painted((await loader('OBJLoader')).parse(new TextDecoder().decode(data))),
  'model/3mf': async (data) => (await loader('3MFLoader')).parse(data),
};

async function readModel() {
  const answer = await fetch(given.get('src') ?? '');
  if (!answer.ok) throw answer.status;
  const read = READERS[answer.headers.get('Content-Type')?.split(';')[0]];
  if (!read) throw 422;
  return read(await answer.arrayBuffer());
}

function show(model) {
  const renderer = new THREE.WebGLRenderer({ antialias: true, alpha: true });
  renderer.setPixelRatio(Math.min(2, devicePixelRatio));
  document.body.className = '';
  document.body.append(renderer.domElement);
  const scene = new THREE.Scene();
  scene.add(model, new THREE.HemisphereLight('#ffffff', '#8a8a8a', 2.5));

  const ball = new THREE.Box3().setFromObject(model).getBoundingSphere(new THREE.Sphere());
  const camera = new THREE.PerspectiveCamera(40, 1, ball.radius / 100, ball.radius * 100);
  const sun = new THREE.DirectionalLight('#ffffff', 2);
  sun.position.set(1, 2, 1.5);
  camera.add(sun);
  scene.add(camera);

  const controls = new OrbitControls(camera, renderer.domElement);
  controls.target.copy(ball.center);
  const draw = () => renderer.render(scene, camera);
  const fit = () => {
    camera.aspect = innerWidth / innerHeight;
    camera.updateProjectionMatrix();
    renderer.setSize(innerWidth, innerHeight);
    draw();
  };
  const distance = (ball.radius * 3.2) / Math.min(1, innerWidth / innerHeight);
  camera.position.copy(ball.center).add(new THREE.Vector3(0.6, 0.45, 1).setLength(distance));
  controls.update();
  controls.addEventListener('change', draw);
  addEventListener('resize', fit);
  fit();
}

document.body.className = 'loading';
readModel().then(show).catch((error) => fail(typeof error === 'number' ? error : 0));
`;

/**
 * The order counts: LOOK is a plain script inside the body, since it styles `document.body`, and
 * the import map must come before the module that imports by those names. The ring turns until
 * `show` clears the class of the body.
 */
const PAGE = `<!doctype html><meta charset="utf-8"><title>Model</title>
<meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1">
<style>body { margin: 0; overflow: hidden } canvas { display: block; touch-action: none }
body.loading::after { content: ''; position: fixed; top: calc(50% - 10px); left: calc(50% - 10px); box-sizing: border-box; width: 20px; height: 20px;
  border: 2px solid; border-left-color: transparent; border-radius: 50%; opacity: 0.5; animation: turn 0.75s linear infinite }
@keyframes turn { to { transform: rotate(1turn) } }</style>
<script type="importmap">{"imports":{"three":"/model-viewer/build/three.module.js","three/addons/":"/model-viewer/examples/jsm/"}}</script>
<body><script>${LOOK}</script><script type="module">${SCRIPT}</script>`;

/** Models can reference files on other sites, which would learn who opens them. */
const POLICY = Object.entries({
  'default-src': "'none'",
  'script-src': "'self' 'unsafe-inline'",
  'style-src': "'unsafe-inline'",
  'img-src': 'data: blob:',
  'connect-src': "'self' data: blob:",
})
  .map((directive) => directive.join(' '))
  .join('; ');

/**
 * These routes must be mounted at the root of the site, since the import map names
 * `/model-viewer/` as an absolute path.
 */
export function modelViewer() {
  const pages = new Hono<ApiEnv>();
  pages.get('/model-viewer.html', (c) => {
    c.header('Permissions-Policy', 'camera=(), microphone=()');
    // Inline scripts have to be allowed here, because LOOK, the import map and SCRIPT all stand in
    // the page itself.
    c.header('Content-Security-Policy', POLICY);
    return c.html(PAGE);
  });
  pages.get(
    '/model-viewer/*',
    serveStatic<ApiEnv>({
      root: library,
      // The root is the package folder, so `/model-viewer/build/three.module.js` has to become
      // `/build/three.module.js`.
      rewriteRequestPath: (path) => path.replace('/model-viewer', ''),
      // The page has no origin in its sandboxed frame, so these scripts come from another origin.
      onFound: (_, c) => c.header('Access-Control-Allow-Origin', '*'),
    }),
  );
  return pages;
}

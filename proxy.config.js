// What the server with live reload hands on to the sandbox; scripts/dev.ts says where that is.
const target = process.env['SANDBOX'];

export default {
  '/sandbox': { target, ws: true },
  '/fleet3': { target },
};

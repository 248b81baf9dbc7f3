module.exports = (api) => {
  const testing = api.env('test');
  return {
    presets: ['babel-preset-expo'],
    // The bundler turns the React Compiler on by itself; tests run what it makes too.
    plugins: testing ? [['babel-plugin-react-compiler', {}]] : [],
  };
};

module.exports = (api) => {
  const testing = api.env('test');
  const releasing = api.env('production');
  return {
    presets: ['babel-preset-expo'],
    // The bundler turns the React Compiler on by itself; tests run what it makes too.
    plugins: [
      ...(testing ? [['babel-plugin-react-compiler', {}]] : []),
      // Takes from the toolkit only the components that are used.
      ...(releasing ? ['react-native-paper/babel'] : []),
    ],
  };
};

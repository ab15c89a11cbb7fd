self.onmessage = ({ data }: MessageEvent<object>) =>
  self.postMessage(new Blob([JSON.stringify(data)], { type: 'application/json' }))

Pod::Spec.new do |s|
  s.name = 'StoragePermission'
  s.version = '1.0.0'
  s.summary = 'Access to the files of all apps, which only Android has'
  s.license = 'UNLICENSED'
  s.author = 'Orvane'
  s.homepage = 'https://aerowynd.example'
  s.source = { git: '' }
  s.platforms = { ios: '16.4' }
  s.swift_version = '5.9'
  s.static_framework = true
  s.source_files = '**/*.swift'
  s.dependency 'ExpoModulesCore'
end
